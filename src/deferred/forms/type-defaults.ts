import type { Column } from './definition';

/** What holds for a column of a type that doesn't say otherwise. Each form gets its own, which its owner may change. */
export function typeDefaults(): Record<string, Column> {
  const line = { inputWidth: '100%' };
  const moment = { selected_is_UTC_timestamp: true, not_today: true };
  const upload = { required: false, upload_folder: 'uploads', multiple: false };
  const cachedRows = {
    localCache_scope: 'localCache',
    localCache_out: 'name',
    localCache_id: '{key}',
    localCache_create_new: '',
    localCache_allow_edit: '',
    trigger_onClick_onInit: true,
  };
  return {
    hidden: { show_text_size: '50px' },
    text: { ...line },
    number: { ...line },
    numbers: { ...line },
    textarea: { ...line },
    select: { allowEmpty: false },
    localCache: { ...cachedRows, allowEmpty: false },
    date: { selected_is_UTC_timestamp: true },
    datetime: { ...moment },
    timestamp: { ...moment },
    time: { ...moment, selected_is_seconds: false, when_0_return_24: false },
    backend_search: {},
    join: { join_output: '*' },
    frontend_search: {
      search_min_length: 3,
      search_scope: 'localCache',
      selectable: 1,
      selection_class: 'button-new-green',
    },
    grid: {
      ...cachedRows,
      selectable: 1,
      grid_width: '100px',
      grid_height: '80px',
      icon_size: '30px',
      font_size: '13px',
      localCache_img_key: '',
      localCache_img_css: '',
      grid_disable_edit: [],
    },
    upload,
    document_upload: upload,
    photo_upload: upload,
    video_upload: upload,
    archive_upload: upload,
    croppie: {
      crop_enableResize: false,
      crop_type: 'square',
      crop_width: 200,
      crop_height: 200,
      upload_folder: 'uploads',
    },
    rows: { btn_class: 'alert-kesto-2', btn_label: 'new', btn_icon: 'ion-ios-plus-empty' },
    iconrating: { ratingicon: 'ion-star', selected_class: 'error-yellow', max: 5 },
  };
}
