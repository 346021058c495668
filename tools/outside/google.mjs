/** Where Google answers, in the words that it documents. */
export default {
  consent: 'accounts.google.com/o/oauth2/v2/auth',
  tokens: 'oauth2.googleapis.com/token',
  withdraw: 'oauth2.googleapis.com/revoke',
  answers: {
    'openidconnect.googleapis.com/v1/userinfo': ({ email, name }) => ({ sub: `google ${email}`, email, name }),
    'www.googleapis.com/drive/v3/files': () => ({ files: [] }),
  },
}
