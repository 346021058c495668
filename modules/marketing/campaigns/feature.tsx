import { AtSign, ListStart, MailOpen, Megaphone, MousePointerClick } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/marketing', screen: () => import('./CampaignsScreen').then((file) => file.CampaignsScreen) },
    { path: '/marketing/campaigns', screen: () => import('./CampaignsScreen').then((file) => file.CampaignsScreen) },
    {
      path: '/marketing/campaigns/new',
      screen: () => import('./composer/ComposerScreen').then((file) => file.NewCampaignScreen),
    },
    { path: '/marketing/campaigns/:id', screen: () => import('./CampaignScreen').then((file) => file.CampaignScreen) },
    {
      path: '/marketing/campaigns/:id/edit',
      screen: () => import('./composer/ComposerScreen').then((file) => file.EditCampaignScreen),
    },
    {
      path: '/marketing/sequences',
      screen: () => import('./sequences/SequencesScreen').then((file) => file.SequencesScreen),
    },
    {
      path: '/marketing/sequences/new',
      screen: () => import('./sequences/SequenceScreen').then((file) => file.NewSequenceScreen),
    },
    {
      path: '/marketing/sequences/:id',
      screen: () => import('./sequences/SequenceScreen').then((file) => file.SequenceScreen),
    },
    {
      path: '/marketing/templates',
      screen: () => import('./templates/TemplatesScreen').then((file) => file.TemplatesScreen),
    },
    {
      path: '/marketing/templates/new',
      screen: () => import('./templates/TemplateScreen').then((file) => file.NewTemplateScreen),
    },
    {
      path: '/marketing/templates/:id',
      screen: () => import('./templates/TemplateScreen').then((file) => file.TemplateScreen),
    },
    { path: '/marketing/videos', screen: () => import('./videos/VideosScreen').then((file) => file.VideosScreen) },
    {
      path: '/marketing/reputation',
      screen: () => import('./reputation/ReputationScreen').then((file) => file.ReputationScreen),
    },
    { path: '/marketing/brief', screen: () => import('./brief/BriefScreen').then((file) => file.BriefScreen) },
    { path: '/settings/senders', screen: () => import('./senders/SendersScreen').then((file) => file.SendersScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:grow', 'Grow'),
      order: 300,
      href: '/marketing',
      icon: Megaphone,
      label: text('nav:campaigns', 'Campaigns'),
      keywords: text('places:campaigns', 'newsletter email marketing sequences mailing'),
      appId: 'crm',
      permission: 'marketing',
    },
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 155,
      href: '/settings/senders',
      icon: AtSign,
      label: text('nav:senders', 'Sender addresses'),
      description: text('nav:sendersDesc', 'Addresses at your own domains from which campaigns are sent'),
      keywords: text('nav:sendersWords', 'campaigns newsletter from reply marketing'),
      permission: 'marketing',
    },
  ],
  actions: [
    {
      label: text('nav:newCampaign', 'New Campaign'),
      icon: Megaphone,
      href: '/marketing/campaigns/new',
      permission: 'marketing',
      permissionLevel: 'contribute',
    },
    {
      label: text('nav:newSequence', 'New Sequence'),
      icon: ListStart,
      href: '/marketing/sequences/new',
      permission: 'marketing',
      permissionLevel: 'contribute',
    },
  ],
  records: [
    {
      kind: 'campaign',
      label: text('nav:campaign', 'Campaign'),
      icon: Megaphone,
      href: (id) => `/marketing/campaigns/${id}`,
    },
  ],
  timeline: {
    email_outbound_sent: {
      icon: Megaphone,
      tone: 'blue',
      sentence: text('crm:timeline.campaignSent', 'Got the campaign <b>{{subject}}</b>'),
    },
    email_series_sent: {
      icon: ListStart,
      tone: 'blue',
      sentence: text('crm:timeline.seriesSent', 'Got <b>{{subject}}</b> from a sequence'),
    },
    email_opened: {
      icon: MailOpen,
      tone: 'neutral',
      sentence: text('crm:timeline.campaignOpened', 'Opened <b>{{subject}}</b>'),
    },
    email_clicked: {
      icon: MousePointerClick,
      tone: 'green',
      sentence: text('crm:timeline.campaignClicked', 'Followed a link in <b>{{subject}}</b>'),
    },
  },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'hub_email_campaigns', lists: ['email-campaigns', 'campaign-people'] },
    { table: 'hub_email_sequences', lists: ['email-sequences'] },
    { table: 'hub_sequence_enrollments', lists: ['sequence-enrollments'] },
    { table: 'hub_email_templates', lists: ['campaign-mail-templates'] },
    { table: 'video_render_jobs', lists: ['video-render-jobs', 'video-campaigns'] },
    { table: 'review_stats', lists: ['review-stats'] },
    { table: 'hub_sender_addresses', lists: ['campaign-senders'] },
  ],
})
