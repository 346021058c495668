export default {
  consent: 'login.microsoftonline.com/common/oauth2/v2.0/authorize',
  tokens: 'login.microsoftonline.com/common/oauth2/v2.0/token',
  answers: {
    'graph.microsoft.com/v1.0/me': ({ email, name }) => ({
      id: `microsoft ${email}`,
      displayName: name,
      userPrincipalName: email,
    }),
  },
}
