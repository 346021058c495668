import { outsideService } from '~/backend/server/connections/outsideService'

/** Pages at Facebook, and the professional accounts of Instagram that belong to them. */
export default outsideService({
  title: 'Facebook, Instagram',
  category: 'Social Channels',
  connectedBy: ['workspace'],
  hosts: ['graph.facebook.com'],
  consent: {
    settings: 'FACEBOOK',
    authorizeUrl: 'https://www.facebook.com/v23.0/dialog/oauth',
    tokenUrl: 'https://graph.facebook.com/v23.0/oauth/access_token',
    scopes: ['pages_show_list', 'pages_manage_posts', 'instagram_basic', 'instagram_content_publish'],
    account: (token) => ({
      url: 'https://graph.facebook.com/v23.0/me?fields=id,name',
      headers: { authorization: `Bearer ${token}` },
    }),
    accountFields: { id: 'id', name: 'name' },
    withdrawPlace: 'https://www.facebook.com/settings?tab=business_tools',
    lapsesAfterDays: 60,
  },
})
