import { i18n } from 'locales';

interface Choice {
  /** As it is sent. */
  value: string;
  label: () => string;
}
interface SupportType extends Choice {
  /** What the field for the message asks for. */
  prompt: () => string;
  /** The user says which of them it is about. */
  categories?: Choice[];
}

/** What people may write about. */
export const supportTypes: SupportType[] = [
  {
    value: 'report_a_bug',
    label: () => i18n.t('support_types.report_a_bug'),
    prompt: () => i18n.t('feedback_bug_prompt'),
    categories: [
      { value: 'ocr/conversion_bug', label: () => i18n.t('categories.ocr/conversion_bug') },
      { value: 'user_interface_bug', label: () => i18n.t('categories.user_interface_bug') },
      { value: 'documentation_bug', label: () => i18n.t('categories.documentation_bug') },
      { value: 'other_bug', label: () => i18n.t('categories.other_bug') },
    ],
  },
  {
    value: 'account_support',
    label: () => i18n.t('support_types.account_support'),
    prompt: () => i18n.t('feedback_account_support_prompt'),
    categories: [
      { value: 'login_account_support', label: () => i18n.t('categories.login_account_support') },
      { value: 'profile_updates_account_support', label: () => i18n.t('categories.profile_updates_account_support') },
      { value: 'organization_management_account_support', label: () => i18n.t('categories.organization_management_account_support') },
    ],
  },
  {
    value: 'new_feature_request',
    label: () => i18n.t('support_types.new_feature_request'),
    prompt: () => i18n.t('feedback_new_feature_prompt'),
    categories: [
      { value: 'notes_new_feature', label: () => i18n.t('notes') },
      { value: 'pdfs_new_feature', label: () => i18n.t('pdfs') },
      { value: 'kivos_new_feature', label: () => i18n.t('kivos') },
      { value: 'kivo_web_ui_new_feature', label: () => i18n.t('categories.kivo_web_ui_new_feature') },
      { value: 'kivo_organization_new_feature', label: () => i18n.t('categories.kivo_organization_new_feature') },
      { value: 'ocr_new_feature', label: () => i18n.t('categories.ocr_new_feature') },
    ],
  },
  { value: 'general', label: () => i18n.t('support_types.general'), prompt: () => i18n.t('feedback_general_prompt') },
];
