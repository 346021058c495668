import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { agreementStyles } from './agreementText'

/** How an `article` with the class "agreement-text" looks on a page, with the typefaces that it may name. */
export const AgreementStyles = () => (
  <>
    <style href="document-fonts" precedence="default">
      {fontImport(documentFonts)}
    </style>
    <style href="agreement-text" precedence="default">
      {agreementStyles}
    </style>
  </>
)
