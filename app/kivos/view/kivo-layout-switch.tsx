import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { IconButton } from '../../kit';
import styles from './kivo-screen.module.css';
import { kivoLayouts } from './layouts';

export const KivoLayoutSwitch = observer(() => {
  const root = useStores();
  const { kivoView, onKivoImageLayoutSelected } = root.uiStore;
  const { t } = useTranslation();
  return (
    <div className={styles.switch}>
      {kivoLayouts.map(({ layout, icon: Icon, text, label, isAvailable }) => {
        const isOffered = isAvailable(root);
        return (
          <IconButton
            key={layout}
            icon={<Icon />}
            label={label}
            tooltip={t(isOffered ? text : 'view_not_available')}
            pressed={kivoView.kivoImageLayout === layout}
            aria-disabled={!isOffered}
            onClick={() => isOffered && onKivoImageLayoutSelected(layout)}
          />
        );
      })}
    </div>
  );
});
