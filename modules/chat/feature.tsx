import { Hash, MessageCircle, ShieldCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const administrators = { appId: 'chat', permission: 'members', permissionLevel: 'contribute' } as const

export default feature({
  routes: [
    { path: '/chat', staysOpen: '/chat', screen: () => import('./page/ChatPage').then((file) => file.ChatPage) },
    { path: '/chat/:id', staysOpen: '/chat', screen: () => import('./page/ChatPage').then((file) => file.ChatPage) },
    {
      path: '/chat/sso-callback',
      isPublic: true,
      screen: () => import('./page/SsoReturn').then((file) => file.SsoReturn),
    },
    { path: '/chat/huddle/:id', screen: () => import('./huddles/HuddleLink').then((file) => file.HuddleLink) },
    { path: '/chat/admin', screen: () => import('./admin/AdminPage').then((file) => file.AdminPage) },
    { path: '/centre', hasOwnFrame: true, screen: () => import('./dock/CentrePage').then((file) => file.CentrePage) },
  ],
  navigation: [
    {
      section: 'chat',
      order: 10,
      href: '/chat',
      isBasic: true,
      icon: MessageCircle,
      label: text('nav:chat', 'Chat'),
      keywords: text('places:chat', 'messages channels direct message team talk huddle'),
      appId: 'chat',
      countsNews: true,
      count: () => import('./unread/ChatCount').then((file) => file.ChatCount),
      panel: () => import('./channels/ChatPanel').then((file) => file.ChatPanel),
    },
  ],
  areas: [{ href: '/chat/admin', label: text('nav:manageChat', 'Manage chat'), ...administrators, instead: '/chat' }],
  actions: [
    { label: text('nav:manageChat', 'Manage chat'), icon: ShieldCheck, href: '/chat/admin', ...administrators },
  ],
  parts: [
    {
      place: 'top bar',
      order: 20,
      appId: 'chat',
      part: () => import('./dock/ChatDockButton').then((file) => file.ChatDockButton),
    },
    { place: 'dock', order: 10, appId: 'chat', part: () => import('./dock/ChatDock').then((file) => file.ChatDock) },
    {
      place: 'editor bar',
      order: 10,
      appId: 'chat',
      part: () => import('./dock/EditorChatButton').then((file) => file.EditorChatButton),
    },
    {
      place: 'palette',
      order: 10,
      appId: 'chat',
      part: () => import('./channels/ConversationsInPalette').then((file) => file.ConversationsInPalette),
    },
    {
      place: 'banner',
      order: 30,
      appId: 'chat',
      part: () => import('./later/ReminderBanner').then((file) => file.ReminderBanner),
    },
    { place: 'listener', order: 20, part: () => import('./unread/ChatListener').then((file) => file.ChatListener) },
    {
      place: 'listener',
      order: 25,
      appId: 'chat',
      part: () => import('./huddles/HuddleRing').then((file) => file.HuddleRing),
    },
    {
      place: 'listener',
      order: 30,
      appId: 'chat',
      part: () => import('./later/ReminderBanner').then((file) => file.ReminderInOwnFrame),
    },
  ],
  live: [
    { table: 'chat_messages', lists: [] },
    { table: 'chat_channels', lists: [] },
    { table: 'chat_huddles', lists: ['chat-huddles'] },
    { table: 'chat_message_reminders', lists: ['chat-reminders', 'chat-news'] },
    { table: 'mail_calendar_event_invitees', lists: ['chat-news'] },
    { table: 'attachment_comments', lists: ['attachment-comments'] },
    { table: 'chat_scheduled_messages', lists: ['scheduled-messages'] },
    { table: 'chat_channel_members', lists: ['chat-channels', 'chat-channel-members'] },
  ],
  records: [{ kind: 'channel', label: text('nav:channel', 'Channel'), icon: Hash, href: (id) => `/chat/${id}` }],
})
