import { holds, importDesign } from './importing/importDesign'

export default importDesign({
  id: 'pptx',
  type: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  addressField: 'pptx_url',
  isRight: (content) => holds(content, 'ppt/presentation.xml'),
  refusal: 'This file is not a presentation (.pptx)',
})
