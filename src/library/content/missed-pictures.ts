const PICTURE = 'background-image';

/** A browser asks for a background that it couldn't load only when it is written anew, as here when the line is back. */
export function askForMissedPictures(): void {
  addEventListener('online', () => {
    for (const { style } of document.querySelectorAll<HTMLElement>('[style*="url("]')) {
      const [picture, priority] = [style.getPropertyValue(PICTURE), style.getPropertyPriority(PICTURE)];
      if (!picture) continue; // a shorthand that holds variables can't be taken apart
      style.setProperty(PICTURE, 'none', priority);
      style.setProperty(PICTURE, picture, priority);
    }
  });
}
