// Buttons that open a chat lead to a dialog that names what it is about. The demo has nobody to answer, and says so.
kesto_register_function('chats', 'chatButtonClick', ({ article }) => {
  const words = [locale(article.menu_desc), label('chat_unattended')].filter(Boolean);
  const content = words.map((text) => vrel.ele.new('p', text));
  const options = { no_fullscreen: true, width: 440, cancel_btn_text: label('close') };
  vrel.modal.new(locale(article.menu_name), vrel.ele.div('', content), true, [], null, options);
});
