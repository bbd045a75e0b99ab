/** Asks the servers for all rows of a table instead of one page. They know the text; it grants nothing. */
export const EVERY_ROW = 'RETURN-EVERY-ROW-THAT-MATCHES-THIS-QUERY!';
