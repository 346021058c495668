import { Link2, Plug } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/my-connections',
      screen: () => import('./MyConnectionsScreen').then((file) => file.MyConnectionsScreen),
    },
    {
      path: '/settings/connections',
      screen: () => import('./ConnectionsScreen').then((file) => file.ConnectionsScreen),
    },
    {
      path: '/settings/connections/slack-cleanup',
      screen: () => import('./SlackCleanupReview').then((file) => file.SlackCleanupReview),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 60,
      href: '/settings/my-connections',
      icon: Plug,
      label: text('nav:myConnections', 'My Connections'),
      description: text('nav:myConnectionsDesc', 'Link your personal calendars, email, social, and other accounts'),
      keywords: text('nav:myConnectionsWords', 'google microsoft calendar mail email account sign in agree'),
    },
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 120,
      href: '/settings/connections',
      icon: Link2,
      label: text('nav:connections', 'Connections'),
      description: text('nav:connectionsDesc', 'Connect external tools and services'),
      keywords: text('nav:connectionsWords', 'integrations services slack microsoft key token tools api key'),
      minRole: 'admin',
    },
  ],
  connections: [
    {
      service: 'google',
      logo: '/images/services/google.svg',
      serves: text('ui-settings:services.google', 'Your Google account'),
      access: text('ui-settings:services.ownAccess', 'Your name and email address, to show which account is connected'),
    },
    {
      service: 'microsoft',
      logo: '/images/services/microsoft.svg',
      serves: text('ui-settings:services.microsoft', 'Your Microsoft account'),
      access: text('ui-settings:services.ownAccess', 'Your name and email address, to show which account is connected'),
    },
    {
      service: 'slack',
      logo: '/images/services/slack.svg',
      serves: text('ui-settings:services.slack', 'Your team’s Slack'),
      access: text(
        'ui-settings:services.slackAccess',
        'The name of your Slack workspace, to show which one is connected',
      ),
      page: {
        label: text('ui-settings:services.slackCleanup', 'What came from Slack'),
        href: '/settings/connections/slack-cleanup',
      },
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'oauth_connections', lists: ['omnar-connections'] },
    { table: 'workspace_integrations', lists: ['omnar-connections'] },
  ],
})
