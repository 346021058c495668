import { text } from '~/packages/core/text'

/** What a customer hears once the error that they reported is fixed. */
export const fixNotice = text(
  'letters:ticket.fixed',
  "Good news — we've shipped a fix for the issue you reported.\n\nIt can take up to 24 hours for the change to fully roll out across our platform.\nIf you keep seeing the same problem after that, please raise another ticket and\nwe'll take another look. Thanks for taking the time to report this — bug reports\nlike yours genuinely make the product better.",
)
