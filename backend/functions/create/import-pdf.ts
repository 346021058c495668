import { importDesign } from './importing/importDesign'

export default importDesign({
  id: 'pdf',
  type: 'application/pdf',
  addressField: 'pdf_url',
  isRight: (content) => content.subarray(0, 1024).includes('%PDF-'),
  refusal: 'This file is not a PDF',
})
