import { Calendar, type FormatDateString, type LocaleStated, type Range } from 'vanilla-calendar-pro';
import { div } from '../../../library/ui/elements/element';
import { languageTag } from '../../../pure/language-code';
import { disabledDays, disabledWeekdays } from './options';
import type { View } from './panel';
import type { Picker } from './picker';
import { atOwner, type Day } from './values';

/** The calendar needs both ends, and by itself would know no day of birth before 1970. */
const [FIRST, LAST] = ['1900-01-01', '2470-12-31'];

const head = (step?: string): string => `
  <div class="picker-head" data-vc="header">
    <div class="picker-title" aria-live="polite" aria-atomic="true"><#Month /><#Year /></div>
    ${step ? `<div class="picker-step"><#ArrowPrev [${step}] /></div><div class="picker-step"><#ArrowNext [${step}] /></div>` : ''}
  </div>`;

/** The month of the picker's value. Its name and its year lead to the lists of both. */
export function calendar(picker: Picker<Day>): View {
  const { min = FIRST, max = LAST } = picker.limits;
  const today = atOwner().day;
  const shown = picker.value ?? [min, today, max].sort()[1];
  const [year, month] = shown.split('-').map(Number);
  const spoken = format({ weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' });

  const element = div();
  new Calendar(element[0], {
    locale: names(),
    labels: words(picker.title),
    layouts: {
      default: `${head('month')}<div data-vc="content" role="grid"><#Week /><#Dates /></div>`,
      month: `${head()}<#Months />`,
      year: `${head('year')}<#Years />`,
    },
    // Our colours come from the business; the calendar would follow the device's for ever.
    selectedTheme: 'light',
    firstWeekday: 1,
    displayDatesOutside: false,
    enableDateToggle: false,
    dateToday: today as FormatDateString,
    dateMin: min as FormatDateString,
    dateMax: max as FormatDateString,
    // Its week counts from Sunday, ours from Monday.
    disableWeekdays: disabledWeekdays(picker.options)
      .filter((day) => day < 7)
      .map((day) => ((day + 1) % 7) as Range<7>),
    disableDates: disabledDays(picker.options),
    selectedDates: picker.value ? [picker.value] : [],
    selectedYear: year,
    selectedMonth: (month - 1) as Range<12>,
    onCreateDateEls: (_calendar, cell) =>
      cell.firstElementChild?.setAttribute('aria-label', spoken(Date.parse(cell.dataset.vcDate as Day))),
    onClickDate: ({ context }) => picker.select(context.selectedDates[0]),
  }).init();
  return { element };
}

function format(parts: Intl.DateTimeFormatOptions): (moment: number) => string {
  return new Intl.DateTimeFormat(languageTag(languages.activeLang), { ...parts, timeZone: 'UTC' }).format;
}

function names(): LocaleStated {
  const [months, week] = [
    Array.from({ length: 12 }, (_month, index) => Date.UTC(2023, index)),
    // This year began on a Sunday.
    Array.from({ length: 7 }, (_day, index) => Date.UTC(2023, 0, index + 1)),
  ];
  const short = week.map(format({ weekday: 'short' }));
  const twoLetters = short.map((name) => name.slice(0, 2));
  return {
    months: { long: months.map(format({ month: 'long' })), short: months.map(format({ month: 'short' })) },
    weekdays: {
      long: week.map(format({ weekday: 'long' })),
      short: new Set(twoLetters).size === 7 ? twoLetters : short,
    },
  };
}

/** What screen readers say. The calendar's own words are English: what needs no name gets an empty one. */
const words = (title: string) => ({
  application: title,
  arrowPrev: { month: label('calendar_previous_month'), year: label('calendar_earlier_years') },
  arrowNext: { month: label('calendar_next_month'), year: label('calendar_later_years') },
  month: `${label('calendar_choose_month')}:`,
  months: label('calendar_choose_month'),
  year: `${label('calendar_choose_year')}:`,
  years: label('calendar_choose_year'),
  week: '',
  dates: '',
});
