/** The privacy policy of the running app: its address, or a frame that shows it. */
export function social_terms(
  callback: (result: string | JQuery, isAddress?: true) => void,
  getLinkIfDefault?: boolean,
): void {
  const app = encodeURIComponent(fqdn.split('.')[0]);
  const language = encodeURIComponent(languages.activeLang);
  const address = `${options.uri.wp}kesto-get?dom=${app}&action=document&document=privacy_policy&lang=${language}`;
  if (getLinkIfDefault === true) callback(address, true);
  else
    callback(
      $('<iframe class="no-border-imp">')
        .attr('src', address)
        .css({ width: '100%', height: window.innerHeight - 150, border: 0 }),
    );
}
