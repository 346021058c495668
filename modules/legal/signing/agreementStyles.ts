import { textRules } from '~/modules/documents/services/textStyles'

/** How a written agreement looks while fields are placed in it, and on the pages that people sign. */
export const agreementStyles = textRules('.agreement-text')
