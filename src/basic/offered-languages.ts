/** The codes of the languages that the app is offered in. */
export function offeredLanguages(): string[] {
  const codes = qk_languages || whitelabel.data?.settings?.qk_languages;
  return (vrel.helpers.split(codes, ',', true) as string[]).filter(Boolean);
}
