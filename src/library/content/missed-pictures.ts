/** A browser asks for a background that it couldn't load only when it is written anew, as here when the line is back. */
export function askForMissedPictures(): void {
  addEventListener('online', () => {
    for (const { style } of document.querySelectorAll<HTMLElement>('[style*="url("]')) {
      const picture = style.backgroundImage;
      style.backgroundImage = 'none';
      style.backgroundImage = picture;
    }
  });
}
