const files = 'www.googleapis.com/drive/v3/files'
const chosen = {
  sketch: { id: 'sketch', name: 'Bowl sketch.txt', mimeType: 'text/plain', size: '17' },
  prices: { id: 'prices', name: 'Price list', mimeType: 'application/vnd.google-apps.spreadsheet' },
}

/** Where Google answers, in the words that it documents. */
export default {
  consent: 'accounts.google.com/o/oauth2/v2/auth',
  tokens: 'oauth2.googleapis.com/token',
  withdraw: 'oauth2.googleapis.com/revoke',
  answers: {
    'openidconnect.googleapis.com/v1/userinfo': ({ email, name }) => ({ sub: `google ${email}`, email, name }),
    [files]: () => ({ files: [] }),
    [`${files}/sketch`]: (_, { alt }) => (alt ? Buffer.from('A bowl, 18 cm wide') : chosen.sketch),
    [`${files}/prices`]: () => chosen.prices,
    [`${files}/prices/export`]: (_, { mimeType }) => Buffer.from(`Prices as ${mimeType}`),
  },
}
