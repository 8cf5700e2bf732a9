import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { SALES_FORM_URL } from '../../core/config';
import styles from './support.module.css';

/** Tells whether there is a sales team to write to. */
export function useSalesForm(): boolean {
  const [isThere, setThere] = useState(false);
  useEffect(() => {
    fetch(SALES_FORM_URL, { method: 'HEAD' }).then(
      ({ status }) => setThere(status === 200),
      () => {},
    );
  }, []);
  return isThere;
}

/** Somebody else's form with somebody else's script: in this frame it can read nothing of the page, and no cookie. */
export const SalesForm = ({ hidden }: { hidden: boolean }) => {
  const { t } = useTranslation();
  return (
    <iframe
      hidden={hidden}
      className={styles.sales}
      src={SALES_FORM_URL}
      title={t('contact_sales')}
      sandbox="allow-scripts allow-forms allow-popups"
    />
  );
};
