import { Bot } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/developer',
      screen: () => import('./ClaudeConnectorScreen').then((file) => file.ClaudeConnectorScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 125,
      href: '/settings/developer',
      icon: Bot,
      label: text('nav:claudeConnector', 'Claude Connector'),
      description: text('nav:claudeConnectorDesc', 'Let Claude answer from what is in the workspace'),
      keywords: text('nav:claudeConnectorWords', 'ai assistant mcp token model context protocol developer api key'),
      minRole: 'admin',
      featureKey: 'ai.claude_connector',
    },
  ],
  log: {
    assistant_token_created: text('ui-settings:mcp.log.tokenCreated', 'Token for Claude created: {{name}}'),
    assistant_token_deleted: text('ui-settings:mcp.log.tokenRevoked', 'Token for Claude revoked: {{name}}'),
    assistant_connected: text('ui-settings:mcp.log.connected', '{{name}} connected'),
    assistant_disconnected: text('ui-settings:mcp.log.disconnected', '{{name}} disconnected for {{person}}'),
  },
  live: [{ table: 'mcp_tool_usage', lists: ['mcp-tool-usage', 'mcp-service-tokens', 'mcp-oauth-status'] }],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
