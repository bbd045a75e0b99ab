/** The three sizes for which businesses design their app, by the name under which designs are stored. */
export const screens = {
  designMediaQuerys: {
    479: '@media (max-width: 767px)',
    480: '@media (min-width: 768px) AND (max-width: 1024px)',
    1024: '@media (min-width: 1025px)',
  },
  designBooleanReturner: {
    479: (): boolean => window.innerWidth <= 767,
    480: (): boolean => window.innerWidth >= 768 && window.innerWidth <= 1024,
    1024: (): boolean => window.innerWidth >= 1025,
  } as Record<string, () => boolean>,
  designInitialQueries: { 479: 375, 480: 768, 1024: 1920 },
  /** The layout width that a size is scaled to. The largest isn't scaled. */
  designScale: { 479: 375, 480: 768 } as Record<string, number>,

  getCurrentDesignSize(): string | false {
    const sizes = Object.entries(screens.designBooleanReturner);
    return sizes.find(([, fits]) => fits())?.[0] ?? false;
  },
};
