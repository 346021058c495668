/** The same for mail about accounts, which has a line of its own. */
export { default } from './hand-over-mail'
