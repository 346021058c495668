/** The same for mail to many, which has a line of its own: an invoice does not wait behind a campaign. */
export { default } from './hand-over-mail'
