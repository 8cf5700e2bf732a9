import { observer } from 'mobx-react-lite';
import { StoreRefreshPage } from '../../core/errors/store-refresh-page';
import { Button, Dialog } from '../../kit';

/** The server no longer speaks with this version of the page. */
export const NewVersionDialog = observer(() => (
  <Dialog open={StoreRefreshPage.isOpenRefreshPage} onClose={StoreRefreshPage.closeRefreshPage} title="New version">
    <p>We have released a new version of Kivo web app with improved functionality.</p>
    <p>
      Please{' '}
      <Button kind="link" onClick={() => location.reload()}>
        refresh the page
      </Button>{' '}
      to view the new version.
    </p>
  </Dialog>
));
