import { orNoneIfEmpty, text } from '../../infrastructure/database/table';

/** A date from the back office, which uses these two to say "no date". */
export const dateOrNone = orNoneIfEmpty(text, '1900-01-01', '1899-12-30');
