import { diagnose } from './ads/diagnose'
import { linkedinVersion } from './ads/linkedinAds'

const api = 'https://api.linkedin.com'
const headers = { 'linkedin-version': linkedinVersion, 'x-restli-protocol-version': '2.0.0' }

export default diagnose(
  'linkedin',
  [
    { name: 'sign_in', description: 'Whose sign-in this is', url: () => `${api}/v2/userinfo` },
    {
      name: 'account',
      description: 'Whether the account can be read',
      url: (account) => `${api}/rest/adAccounts/${account}`,
      headers,
    },
    {
      name: 'campaigns',
      description: 'Whether its campaigns can be read',
      url: (account) => `${api}/rest/adAccounts/${account}/adCampaigns?q=search&pageSize=1`,
      headers,
    },
  ],
  (account) => ({
    account_urn: `urn:li:sponsoredAccount:${account}`,
    linkedin_version_used: linkedinVersion,
    linkedin_version_source: 'built in',
  }),
)
