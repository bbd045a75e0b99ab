import type { FieldType } from '../field-type';
import { document, image, video } from './media';
import { text } from './text';

/** Fields that only show something: they are no part of the form's values. */
const showing = (render: FieldType['render']): FieldType => ({ render, collect: () => undefined });

export const OUTPUT_TYPES = {
  output_text: showing(text),
  output_pic: showing(image),
  output_vid: showing(video),
  output_doc: showing(document),
};
