// Buttons that open a chat lead to a dialog that names what it is about.
kesto_register_function('chats', 'chatButtonClick', ({ article }) => {
  vrel.modal.new(locale(article.menu_name), locale(article.menu_desc), true);
});
