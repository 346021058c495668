import { holds, importDesign } from './importing/importDesign'

export default importDesign({
  id: 'idml',
  type: 'application/vnd.adobe.indesign-idml-package',
  addressField: 'idml_url',
  // Alone, or in an archive with its pictures.
  isRight: (content) => holds(content, 'designmap.xml') || holds(content, '.idml'),
  refusal: 'This file is not a layout (.idml)',
})
