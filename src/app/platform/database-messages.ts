import type { Row, Statement } from '../infrastructure/database/sql';

/**
 * What the page asks of the database's worker. Every request gets one answer, in the order of the requests; one before
 * them all says that the worker has started.
 */
export type Request = { open: string } | Statement | { together: readonly Statement[] };
export type Answer = { rows: Row[] } | { failure: string };
