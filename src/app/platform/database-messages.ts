import type { Row, Statement } from '../infrastructure/database/sql';

/**
 * Messages to and from the database worker. It first reports that it has started, then answers each request in order.
 */
export type Request = { open: string } | Statement | { together: readonly Statement[] };
export type Answer = { rows: Row[] } | { failure: string };
