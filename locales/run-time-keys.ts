import { i18n } from './i18n';

/** Keys that are made at run time and stand in the tables under another name. */
const renamed: Record<string, string> = {
  'section_numbering.auto_number_sections': 'pdf_section_numbering.auto',
  'section_numbering.remove_section_numbering': 'pdf_section_numbering.remove',
  'section_numbering.preserve_section_numbering': 'pdf_section_numbering.preserve',
  'section_numbering_short.auto_number_sections': 'pdf_section_numbering_short.auto',
  'section_numbering_short.remove_section_numbering': 'pdf_section_numbering_short.remove',
  'section_numbering_short.preserve_section_numbering': 'pdf_section_numbering_short.preserve',
  'equation_numbering.remove_equation_numbering': 'pdf_equation_numbering.remove',
  'equation_numbering.preserve_equation_numbering': 'pdf_equation_numbering.preserve',
  'equation_numbering_short.remove_equation_numbering': 'pdf_equation_numbering_short.remove',
  'equation_numbering_short.preserve_equation_numbering': 'pdf_equation_numbering_short.preserve',
};

const fileLists = 'all_files notes pdfs kivos';
const languages =
  'english spanish;_castilian french chinese hindi japanese russian german portuguese italian bengali urdu korean vietnamese';

/** What the server may answer with. Codes that are not here show the server's own message. */
const serverErrors = `
  article_title_too_long deleted_article email_already_exists email_deleted_before email_domain_is_black_listed email_is_disposable
  email_is_undeliverable email_not_found email_not_found_or_already_verified email_not_verified expired_update_password_token
  failed_captcha folder_already_exists folder_name_too_long folder_too_deep incorrect_password invalid_abstraction invalid_access_token
  invalid_article_status invalid_article_title invalid_email invalid_folder_name invalid_image_format invalid_include_deleted_query
  invalid_invite_name invalid_invite_uuid invalid_json invalid_json_field_type invalid_kivo_id invalid_kivo_image_url
  invalid_limit_query invalid_modified_after_query invalid_modified_before_query invalid_multipart invalid_note_version
  invalid_ocr_feedback invalid_page_ranges invalid_password invalid_pdf invalid_pdf_annotation_data invalid_pdf_id
  invalid_pdf_output_extension invalid_personal_message invalid_request_body invalid_strokes invalid_update_password_token
  invalid_username invalid_username_too_long invalid_uuid invalid_uuid_path_param invalid_verify_email_token kivo_could_not_be_created
  kivo_id_not_found last_organization_admin_cannot_leave missing_access_token missing_app_id missing_app_key missing_content_field
  missing_country_code missing_disable_value missing_email missing_event_app_id missing_event_name missing_event_platform
  missing_event_version missing_feedback_text missing_folder_name_field missing_group_id missing_id_path_param missing_id_query_param
  missing_invite_emails missing_invite_name missing_invite_token missing_invite_uuid missing_is_actively_editing missing_kivo_id
  missing_latex missing_logs missing_name missing_note_slug missing_note_title missing_ocr_feedback missing_organization_name
  missing_organization_uuid missing_password missing_pdf_annotation_data_field missing_pdf_id missing_pdf_output_extension
  missing_pdf_page_field missing_query missing_slug_in_url missing_src missing_strokes missing_strokes_session missing_text
  missing_text_and_latex missing_timestamp missing_update_fields missing_update_password_token missing_username missing_username_in_url
  missing_username_query_param missing_uuid missing_uuid_path_param missing_verify_email_token missing_workspace
  note_slug_already_exists note_slug_too_long note_title_too_long note_uuid_already_exists obsolete_note organization_already_exists
  organization_does_not_exist organization_invite_not_found organization_name_invalid organization_name_too_long
  organization_update_missing_fields password_protected_pdf pdf_not_opened search_took_too_long strokes_not_found too_long too_many_access_tokens too_many_folders too_many_invites
  unacceptable_parent_folder_id unauthorized_invitee_email unauthorized_ocr_action unauthorized_organization_role unauthorized_request
  undefined unexpected_server_error unknown_article unknown_auth_token_id unknown_conversion_id unknown_folder unknown_invite_token
  unknown_note unknown_ocr_api_invite unknown_organization_user unknown_pdf_id unknown_pdf_page user_already_editor
  user_already_in_organization user_already_owner user_id_not_found user_not_belong_to_organization username_already_exists
`;

const words = (list: string, group = '') =>
  list
    .trim()
    .split(/\s+/)
    .map((word) => group + word);
const tableKeys = new Map<string, string>([
  ...Object.entries(renamed),
  ...[...words(fileLists), ...words(languages, 'languages.'), ...words(serverErrors, 'api_error.')].map((key) => [key, key] as const),
]);

/** Translates a key that is known only at run time. Anything else than the keys above gives the default, or the key as it came. */
export function translateVariableKey<Default = string>(key: string, ...byDefault: [Default?]): string | Default {
  const known = tableKeys.get(key?.toLowerCase().replace(/\s+/g, '_'));
  if (known) return i18n.t(known);
  console.error('Translation for variable string not found!', key);
  return byDefault.length ? (byDefault[0] as Default) : key;
}
