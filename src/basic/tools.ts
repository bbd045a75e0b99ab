import { random } from './random';

/** Older names of the random texts, and a preview of chosen pictures. */
export const tools = {
  rand_string: random.string,
  rand_number: random.number,
  rand_number_ranged: random.maxNumber,

  /** Shows the chosen picture in every element of class `preview` beside the file input. For plug-ins. */
  readURL(input: HTMLInputElement): void {
    if (!input.files?.length) return;
    vrel.cropper.readInput(input, (address) => $(input).parent().find('.preview').attr('src', address));
  },
};
