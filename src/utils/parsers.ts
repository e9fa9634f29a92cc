/**
 * The parsers of pages and feeds, in one piece that loads with the first page: what two pieces share
 * would load at the start of the app.
 */
export { load } from 'cheerio/slim'
export { Parser } from 'htmlparser2'
