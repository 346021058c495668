import { expect, it } from 'vitest'
import type { SignableField } from '~/packages/core/knowledge/signableDocument'
import { findFields, knownValue, valuesFor, withSignatures } from './fields'

it('finds the fields of a text, and gives one without a signature a place for it', () => {
  expect(findFields('<p>{{client_name}} and {{ client.city }}, {{client_name}}</p>')).toEqual([
    { id: 'placeholder-0', key: 'client_name', label: 'client name', type: 'text', required: true },
    { id: 'placeholder-1', key: 'client.city', label: 'client city', type: 'text', required: false },
    { id: 'placeholder-signature', key: 'signature', label: 'Signature Block', type: 'signature', required: true },
  ])
  const own = findFields('<p>{{date}} {{signature}}</p>')
  expect(own.map(({ type }) => type)).toEqual(['date', 'signature'])
  expect(withSignatures('<p>{{signature}}</p>', own)).toBe('<p>{{signature}}</p>')
  expect(withSignatures('<p>Rules</p>', own)).toBe('<p>Rules</p><p>{{signature}}</p>')
})

const field = (key: string, more: Partial<SignableField> = {}): SignableField => ({
  id: key,
  key,
  label: key,
  type: 'text',
  required: false,
  ...more,
})

it('knows of a contact what the fields ask for, and lets what is typed hold for all', () => {
  const known = {
    first_name: 'Ingrid',
    last_name: 'Solberg',
    email: 'ingrid@nordhem.example',
    company: { name: 'Nordhem' },
  }
  const keys = ['client_name', 'recipient.email', 'company', 'constructor', 'kiln']
  expect(keys.map((key) => knownValue(key, known))).toEqual([
    'Ingrid Solberg',
    'ingrid@nordhem.example',
    'Nordhem',
    undefined,
    undefined,
  ])
  const fields = [field('client_name'), field('kiln'), field('signature', { type: 'signature' })]
  expect(valuesFor({ known }, fields, { client_name: '', kiln: 'Large' }, false)).toEqual({
    client_name: 'Ingrid Solberg',
    kiln: 'Large',
  })
  expect(valuesFor({ known }, fields, { client_name: '' }, true)).toEqual({ client_name: '', kiln: '' })
})
