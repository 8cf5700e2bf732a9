import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useDevice } from '../../kit';
import { ContactForm } from '../support/contact-form';
import { SettingsOptionRow } from './option-row';
import { settingsSections } from './options';
import styles from './settings.module.css';

/** The options of one page. */
export const SettingsPage = observer(({ tab }: { tab: string }) => {
  // The texts change with the language that is chosen here.
  useTranslation();
  const { isSmallScreen } = useDevice();
  if (tab === 'contact') return <ContactForm />;
  return settingsSections[tab]?.map(({ heading, phoneHeading = heading, options }) => (
    <section key={heading()} className={styles.section}>
      <h2>{isSmallScreen ? phoneHeading() : heading()}</h2>
      {options.map((option) => (
        <SettingsOptionRow key={option.label() + ('qualifier' in option ? option.qualifier?.() : '')} option={option} />
      ))}
    </section>
  ));
});
