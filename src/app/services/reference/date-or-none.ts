import { orNoneIfEmpty, text } from '../../infrastructure/database/table';

/** A date of the back office, which sends one of two that stand for none. */
export const dateOrNone = orNoneIfEmpty(text, '1900-01-01', '1899-12-30');
