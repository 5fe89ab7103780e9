import { orNoneIfEmpty, text } from '../../infrastructure/database/table';

/** The dates by which the back office says "no date". */
const placeholders = ['0001-01-01', '1900-01-01', '1899-12-30'];

export const dateOrNone = orNoneIfEmpty(text, ...placeholders, ...placeholders.map(day => `${day}T00:00:00`));
