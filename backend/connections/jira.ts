import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Jira',
  category: 'Project Management',
  connectedBy: ['workspace'],
  hosts: [],
  key: {
    fields: [
      { name: 'site', label: 'Address, such as company.atlassian.net', isPlain: true },
      { name: 'email', label: 'Email address of the account', isPlain: true },
      { name: 'token', label: 'API token' },
    ],
    headers: ({ email, token }) => ({
      authorization: `Basic ${Buffer.from(`${email}:${token}`).toString('base64')}`,
      accept: 'application/json',
    }),
    site: ({ site = '' }) => /^(?:https:\/\/)?([a-z0-9-]+\.atlassian\.net)(?:\/.*)?$/i.exec(site)?.[1]?.toLowerCase(),
    trialUrl: '/rest/api/3/myself',
    accountFields: { id: 'accountId', name: 'displayName', email: ['emailAddress'] },
  },
})
