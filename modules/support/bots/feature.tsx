/*
 * Registers the pages, menu entry, timeline sentence, help and live tables of the support chat
 * bots. Each page and the help articles are loaded by a dynamic import, and then() picks the named
 * export out of the loaded module. The menu entry carries the app, the permission and the feature
 * flag it depends on. The live entries pair a database table with list names; 'webchat-today', for
 * instance, is the first part of the key in todaysChatsQuery, so renaming one means renaming the
 * other.
 */
import { BotMessageSquare, MessagesSquare } from 'lucide-react'
import { aiFlag } from '~/packages/core/rights/featureFlags'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/intelligence/bot', screen: () => import('./AIBotsPage').then((file) => file.AIBotsPage) },
    { path: '/intelligence/bot/:id', screen: () => import('./AiBotDetail').then((file) => file.AiBotDetail) },
  ],
  navigation: [
    {
      section: 'intelligence',
      order: 30,
      href: '/intelligence/bot',
      activePrefixes: ['/intelligence/call'],
      icon: BotMessageSquare,
      label: text('nav:agents', 'Agents'),
      keywords: text('places:agents', 'chatbot website chat voice assistant bot texts sms chat widget'),
      appId: 'support',
      permission: 'support',
      featureKey: aiFlag,
    },
  ],
  timeline: {
    webchat: {
      icon: MessagesSquare,
      tone: 'purple',
      sentence: text('crm:timeline.chatted', '<b>{{contact}}</b> wrote in the chat on your website'),
    },
  },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'hub_communication_logs', lists: ['webchat-live', 'webchat-today'] },
    { table: 'ai_bots', lists: ['ai.botList', 'kb-folder-bot-links'] },
    { table: 'ai_bot_knowledge_sources', lists: ['ai.botKbSources', 'kb-folder-bot-links'] },
    { table: 'ai_bot_daily_stats', lists: ['ai.botStatsSummary', 'ai.botDays', 'ai.botVisitors', 'ai.botQuestions'] },
  ],
})
