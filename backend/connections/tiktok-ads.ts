import { outsideService } from '~/backend/server/connections/outsideService'

const api = 'https://business-api.tiktok.com/open_api/v1.3'

export default outsideService({
  title: 'TikTok Ads',
  category: 'Advertising',
  takesSeveral: true,
  connectedBy: ['workspace'],
  hosts: ['business-api.tiktok.com'],
  consent: {
    settings: 'TIKTOK',
    authorizeUrl: 'https://business-api.tiktok.com/portal/auth',
    tokenUrl: `${api}/oauth2/access_token/`,
    ownWords: { client_id: 'app_id', client_secret: 'secret', code: 'auth_code' },
    // They are chosen where the application is registered.
    scopes: [],
    account: (token) => ({ url: `${api}/user/info/`, headers: { 'access-token': token } }),
    accountFields: { id: 'core_user_id', name: 'display_name', email: ['email'] },
    withdrawPlace: 'https://ads.tiktok.com/i18n/account/permission',
  },
  headers: (token) => ({ 'access-token': token }),
  answersIn: 'data',
  // It answers everything with 200, and says in a code of its own what is wrong.
  isRefusal: ({ code }) => code === 40_105 || code === 40_102,
})
