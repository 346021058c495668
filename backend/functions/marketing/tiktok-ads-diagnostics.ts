import { diagnose } from './ads/diagnose'

const api = 'https://business-api.tiktok.com/open_api/v1.3'

export default diagnose(
  'tiktok',
  [
    { name: 'sign_in', description: 'Whose sign-in this is', url: () => `${api}/user/info/` },
    {
      name: 'account',
      description: 'Whether the account can be read',
      url: (account) => `${api}/advertiser/info/?advertiser_ids=${encodeURIComponent(JSON.stringify([account]))}`,
    },
    {
      name: 'campaigns',
      description: 'Whether its campaigns can be read',
      url: (account) => `${api}/campaign/get/?advertiser_id=${account}&page_size=1`,
    },
  ],
  (advertiser_id) => ({ advertiser_id }),
)
