/** Says that there is no app under this address. */
export function appNotFound(): void {
  $(document.body).html(`<div class="app-not-found color-grey text-center">
    <h1>404</h1>
    <strong>kesto-err</strong>
    <p>${label('app_not_found')}</p>
  </div>`);
}
