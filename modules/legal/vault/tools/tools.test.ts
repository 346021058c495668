import { expect, it } from 'vitest'
import type { RequestRange } from './breachService'
import { checkPasswordBreached, checkPasswordsBreached } from './checkPasswordBreached'
import { generatePassword, usualOptions } from './generatePassword'
import { measurePasswordStrength } from './measurePasswordStrength'
import { oneTimeCodeAt, parseOneTimeCodeKey } from './oneTimeCodeKey'
import { vaultHealthReport } from './vaultHealthReport'

it('generates passwords of the wanted length that hold each wanted kind of character', () => {
  const none = { lowercase: false, uppercase: false, digits: false, symbols: false }
  expect(generatePassword({ ...usualOptions, length: 4 })).toHaveLength(8)
  expect(generatePassword({ ...usualOptions, length: 500 })).toHaveLength(128)
  expect(generatePassword({ ...usualOptions, ...none })).toMatch(/^[a-z]{20}$/)
  for (let time = 0; time < 50; time++) {
    const password = generatePassword({ ...usualOptions, length: 8, excludeAmbiguous: true })
    for (const kind of [/[a-z]/, /[A-Z]/, /[2-9]/, /[^a-zA-Z0-9]/]) expect(password).toMatch(kind)
    expect(password).not.toMatch(/[0O1lI|]/)
  }
})

it.each([
  ['', 0, 0],
  ['Qwerty', 0, 4],
  ['aaaaaaaaaa', 0, 7],
  ['kilnfire', 1, 38],
  ['Passwordkiln7!', 2, 55],
  ['Tr4-vessel-glaze', 4, 105],
])('measures %j as %i, with %i bits', (password, score, entropyBits) => {
  expect(measurePasswordStrength(password)).toMatchObject({ score, entropyBits })
})

it('reports what is weak, used twice or a year old, and counts each item once', () => {
  const now = new Date('2026-05-14')
  const strong = { password: 'Tr4-vessel-glaze', passwordUpdatedAt: '2025-05-10' }
  const entries = [
    { itemId: 'one', ...strong },
    { itemId: 'two', ...strong, passwordUpdatedAt: '2026-05-01' },
    { itemId: 'weak', password: 'kiln' },
    { itemId: 'good', password: 'another-Vessel-77' },
    { itemId: 'note', password: '' },
  ]
  const report = vaultHealthReport(entries, now)
  expect(report).toMatchObject({ weak: ['weak'], reused: ['one', 'two'], old: ['one'], score: 25 })
  expect(vaultHealthReport([{ itemId: 'note', password: '' }])).toMatchObject({ score: 100, totalWithPassword: 0 })
})

it('asks once for each password, by five characters of its hash, and gives no answer for what could not be checked', async () => {
  const asked: string[] = []
  const request: RequestRange = async (prefix) => {
    asked.push(prefix)
    // "password" has the hash 5BAA61E4C9B93F3F0682250B6CF8331B7EE68FD8.
    const text = async () => '003D68EB55068C33ACE09247EE4C639306B:0\r\n1E4C9B93F3F0682250B6CF8331B7EE68FD8:42\r\n'
    return prefix === '5BAA6' ? { ok: true, status: 200, text } : { ok: false, status: 503, text }
  }
  const items = ['password', 'password', 'kiln', ''].map((password, index) => ({ itemId: String(index), password }))
  const results = await checkPasswordsBreached(items, { request })
  expect(asked).toHaveLength(2)
  const leaked = { breached: true, count: 42 }
  expect([...results]).toEqual([
    ['0', leaked],
    ['1', leaked],
  ])
  await expect(checkPasswordBreached('kiln', request)).rejects.toThrow('HIBP range query failed: 503')
})

it('reads keys of one-time codes as sites show them, and works out the code', () => {
  const address = 'otpauth://totp/Havn:orders%40halden.example?secret=GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ&issuer=Havn'
  expect(parseOneTimeCodeKey(`${address}&digits=12&algorithm=sha-256&period=0`)).toMatchObject({
    algorithm: 'SHA-256',
    digits: 10,
    periodSeconds: 30,
    label: 'Havn:orders@halden.example',
    issuer: 'Havn',
  })
  for (const text of ['', 'kiln 18!', 'otpauth://totp/x', 'otpauth://totp/%E0%A4%A?secret=GEZDGNBV']) {
    expect(parseOneTimeCodeKey(text)).toBeNull()
  }
  // From the standard's own table.
  const key = parseOneTimeCodeKey(' gezd gnbv gy3t qojq gezd gnbv gy3t qojq ')!
  expect(oneTimeCodeAt({ ...key, digits: 8 }, 59_000)).toEqual({ code: '94287082', endsAt: 60_000 })
})
