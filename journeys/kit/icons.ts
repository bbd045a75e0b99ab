import table from '../../src/library/ui/icons/icons.json';

const { div, icon } = vrel.ele;

/** Each drawing under the first class name that it stands for, and the roles. */
export const icons = (): JQuery[] => [
  ...Object.entries(vrel.icons).map(([role, classes]) => div('kit-icon', [icon(classes), role])),
  ...Object.entries(table)
    .filter(([, classes]) => classes.length)
    .map(([name, classes]) =>
      div('kit-icon', [icon(classes[0].startsWith('fa-') ? `fa ${classes[0]}` : classes[0]), name]),
    ),
];
