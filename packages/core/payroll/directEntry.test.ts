import { expect, it } from 'vitest'
import { buildDirectEntryFile, type DirectEntryFile, type DirectEntryPayment } from './directEntry'

const payment: DirectEntryPayment = {
  bsb: '062000',
  accountNumber: '1234 567',
  accountTitle: 'Zoë Łuk',
  amountCents: 500,
}
const file: DirectEntryFile = {
  header: {
    bankMnemonic: 'wbc',
    apcaUserId: '30 71',
    userName: 'Halden Ceramics',
    description: 'PAYROLL',
    processingDate: new Date('2026-06-05'),
  },
  trace: { bsb: '032-001', accountNumber: '998877', remitterName: 'Halden Ceramics Pty Ltd' },
  payments: [payment, { ...payment, amountCents: 250 }],
}

it('writes each payment as banks read it, without accents', () => {
  const text = buildDirectEntryFile(file)
  expect(text.endsWith('\r\n')).toBe(true)
  const [head = '', first = '', , total = ''] = text.split('\r\n')
  expect(head.slice(18, 30)).toBe('01WBC       ')
  expect(head.slice(56, 80)).toBe('003071PAYROLL     050626')
  expect(first.slice(0, 80)).toBe('1062-000  1234567 530000000500Zoe Luk                         PAYROLL           ')
  expect(first.slice(80)).toBe('032-001   998877Halden Ceramics 00000000')
  expect([total.slice(20, 50), total.slice(74, 80)]).toEqual(['000000075000000007500000000000', '000002'])
})

it.each<[Partial<DirectEntryFile>, string]>([
  [{ payments: [] }, 'payments: at least one'],
  [{ header: { ...file.header, bankMnemonic: 'W3C' } }, 'header.bankMnemonic: must be 3 letters, e.g. WBC (got "W3C")'],
  [{ header: { ...file.header, apcaUserId: '1234567' } }, 'header.apcaUserId'],
  [{ payments: [payment, { ...payment, bsb: '12345' }] }, 'payments[1].bsb'],
  [{ payments: [{ ...payment, amountCents: 0.5 }] }, 'payments[0].amountCents'],
  [{ payments: [{ ...payment, transactionCode: '530' }] }, 'internal: record length 121 !== 120'],
  [{ payments: [{ ...payment, amountCents: 9_999_999_999 }, payment] }, 'total credit exceeds field capacity'],
])('names what is wrong in a file: %o', (wrong, message) => {
  expect(() => buildDirectEntryFile({ ...file, ...wrong })).toThrow(message)
})
