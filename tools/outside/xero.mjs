const api = 'api.xero.com/api.xro/2.0'
const line = (number) => ({
  BankTransactionID: `line ${number}`,
  Type: number % 10 === 0 ? 'RECEIVE' : 'SPEND',
  Status: number === 3 ? 'DELETED' : 'AUTHORISED',
  BankAccount: { AccountID: 'everyday' },
  DateString: '2026-05-14T00:00:00',
  Total: number,
  Reference: `Payment ${number}`,
  Contact: { Name: 'Leirverket' },
})
const lines = Array.from({ length: 130 }, (_, index) => line(index + 1))

/** Books with one bank account, whose lines come by the page. */
export default {
  consent: 'login.xero.com/identity/connect/authorize',
  tokens: 'identity.xero.com/connect/token',
  answers: {
    'identity.xero.com/connect/userinfo': ({ email, name }) => ({ sub: `xero ${email}`, email, name }),
    'api.xero.com/connections': () => [{ tenantId: 'kiln', tenantName: 'Halden Ceramics' }],
    [`${api}/Accounts`]: () => ({
      Accounts: [{ AccountID: 'everyday', Name: 'Everyday', CurrencyCode: 'USD', BankAccountNumber: '12 345' }],
    }),
    [`${api}/BankTransactions`]: (_, { page }) => ({ BankTransactions: lines.slice((page - 1) * 100, page * 100) }),
  },
}
