import { screens } from '../screens';

interface Scale {
  scale: number;
  /** Belongs into the element's style; `scale` itself into its attribute "data-s". */
  scaleString: string;
}

/**
 * Fits a page that was designed for one width to the window, and keeps it fitted while an element matches the selector.
 * Large screens show designs as they are, and so does a tablet that is turned to their width.
 */
export function scale(selector: string): Scale {
  const width = designWidth();
  if (!width) return { scale: 1, scaleString: '' };
  const timer = setInterval(() => {
    const element = document.querySelector<HTMLElement>(selector);
    if (element) adapt(element);
    else clearInterval(timer);
  }, 1500);
  const factor = innerWidth / width;
  return { scale: factor, scaleString: `transform-origin:top left;transform:scale(${factor});width:${width}px` };
}

function designWidth(): number | undefined {
  return screens.designScale[String(screens.getCurrentDesignSize())];
}

function adapt(element: HTMLElement): void {
  const width = designWidth();
  const factor = width ? innerWidth / width : 1;
  const style = width ? { transform: `scale(${factor})`, width: `${width}px` } : { transform: '', width: '' };
  if (Number(element.dataset.s) === factor && element.style.width === style.width) return;
  element.dataset.s = String(factor);
  Object.assign(element.style, { transformOrigin: 'top left', ...style }).setProperty('--scale', String(factor));
}
