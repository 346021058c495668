import { importDesign } from './importing/importDesign'

function isJson(content: Buffer): boolean {
  try {
    return typeof JSON.parse(content.toString()) === 'object'
  } catch {
    return false
  }
}

export default importDesign({
  id: 'json',
  type: 'application/json',
  addressField: 'json_url',
  isRight: isJson,
  refusal: 'This file does not hold a design (.json)',
})
