import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Dropbox',
  category: 'Cloud Storage',
  connectedBy: ['person'],
  hosts: ['api.dropboxapi.com', 'content.dropboxapi.com'],
  consent: {
    settings: 'DROPBOX',
    authorizeUrl: 'https://www.dropbox.com/oauth2/authorize',
    tokenUrl: 'https://api.dropboxapi.com/oauth2/token',
    scopes: ['account_info.read', 'files.metadata.read', 'files.content.read'],
    // Without it a token could not be renewed.
    parameters: { token_access_type: 'offline' },
    account: (token) => ({
      url: 'https://api.dropboxapi.com/2/users/get_current_account',
      method: 'POST',
      headers: { authorization: `Bearer ${token}` },
    }),
    accountFields: { id: 'account_id', email: ['email'] },
    withdraw: ({ access }) => ({
      url: 'https://api.dropboxapi.com/2/auth/token/revoke',
      method: 'POST',
      headers: { authorization: `Bearer ${access}` },
    }),
    withdrawPlace: 'https://www.dropbox.com/account/connected_apps',
  },
})
