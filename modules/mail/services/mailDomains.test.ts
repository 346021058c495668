import { expect, it } from 'vitest'
import { isDnsRecordVerified } from './mailDomains'

it.each([
  [{ type: 'CNAME', name: 'a', value: 'b', purpose: 'Return-Path' }, 'mx_verified'],
  [{ type: 'CNAME', name: 'a', value: 'b', purpose: 'DKIM selector' }, 'dkim_verified'],
  [{ type: 'TXT', name: '_dmarc.kiln.example', value: 'v=DMARC1' }, 'dmarc_verified'],
  [{ type: 'TXT', name: 'kiln.example', value: 'v=spf1 -all' }, 'spf_verified'],
  [{ type: 'MX', name: 'kiln.example', value: 'mail.example' }, undefined],
])('judges %o by %s', (record, flag) => {
  const all = { spf_verified: true, dkim_verified: true, dmarc_verified: true, mx_verified: true }
  expect(isDnsRecordVerified(all, record)).toBe(flag !== undefined)
  expect(isDnsRecordVerified(flag ? { ...all, [flag]: false } : all, record)).toBe(false)
})
