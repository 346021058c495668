import { expect, it } from 'vitest'
import { categorizeAIOperation, formatAIOperationName } from './aiOperations'

it.each([
  ['generateBrandLogo', 'Generate Brand Logo', 'High-Value Generation'],
  ['document_import', 'Document Import', 'Knowledge & Ingestion'],
  ['email-call.summariser', 'Email Call Summariser', 'Voice & Communication'],
  ['ai-organize-templates', 'Organize Templates', 'High-Value Generation'],
  ['search kb', 'Search KB', 'Knowledge & Ingestion'],
  ['kbd', 'Kbd', 'Standard AI Operations'],
  ['ai-', 'AI', 'Standard AI Operations'],
  [' ', 'AI Operation', 'Standard AI Operations'],
])('calls %j "%s", and knows its kind', (operation, name, category) => {
  expect([formatAIOperationName(operation), categorizeAIOperation(operation)]).toEqual([name, category])
})
