const { div } = vrel.ele;
const { carousel, contentLoader, copyBtnWithText, copySymbol, customScrollbar, scrollbar, scrollButtons } =
  vrel.plugins;

const COLOURS = ['button-green', 'button-blue', 'button-yellow', 'button-red', 'button-dark'];
const tiles = () => COLOURS.map((colour) => div(`p-20 text-center f-30 ${colour}`, colour));
const tall = () =>
  div(
    '',
    Array.from({ length: 30 }, (_row, at) => div('p-10', `Row ${at + 1}`)),
  );

export const widgets = (): JQuery[] => {
  const placeholder = div('kit-half');
  contentLoader(placeholder, false, false, true);
  const scrolled = div('kit-scroller', tall());
  const buttons = div('kit-half', scrolled);
  scrollButtons(scrolled);
  customScrollbar(scrolled);
  const bar = div('kit-half kit-scroller', tall());
  scrollbar(bar);
  return [
    div('w-100', carousel(tiles(), { items: window.innerWidth < 480 ? 2 : 3 })),
    div('kit-half', carousel(tiles(), { items: 1, nav: 0, loop: true, autoplay: 1 })),
    placeholder,
    copyBtnWithText('Copied text'),
    div('', ['A-1041', copySymbol('A-1041')]),
    buttons,
    bar,
  ];
};
