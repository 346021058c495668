import { FileSignature } from 'lucide-react'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/proposals', screen: () => import('./ProposalsScreen').then((file) => file.ProposalsScreen) },
    { path: '/customers/proposals/:id', screen: () => import('./ProposalScreen').then((file) => file.ProposalScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      order: 50,
      href: '/customers/proposals',
      activePrefixes: ['/customers/templates'],
      icon: FileSignature,
      label: text('nav:proposals', 'Proposals'),
      keywords: text('places:proposals', 'offers estimates bids tenders'),
      appId: 'crm',
      permission: 'sales',
    },
  ],
  actions: [
    {
      label: text('nav:newProposal', 'New Proposal'),
      icon: FileSignature,
      href: '/customers/proposals?new',
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'deal actions',
      order: 9,
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
      part: () => import('./composer/NewQuote').then((file) => file.DealQuote),
    },
    {
      place: 'company actions',
      order: 9,
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
      part: () => import('./composer/NewQuote').then((file) => file.CompanyQuote),
    },
    {
      place: 'contact actions',
      order: 9,
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
      part: () => import('./composer/NewQuote').then((file) => file.ContactQuote),
    },
    {
      place: 'quote actions',
      order: 10,
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
      part: () => import('./composer/SendQuote').then((file) => file.SendQuote),
    },
    {
      place: 'quote panel',
      order: 10,
      appId: 'crm',
      permission: 'sales',
      part: () => import('./QuoteAnswers').then((file) => file.QuoteAnswers),
    },
    {
      place: 'deal actions',
      order: 10,
      appId: 'crm',
      permission: 'sales',
      permissionLevel: 'contribute',
      part: () => import('./composer/SendProposal').then((file) => file.SendProposal),
    },
    {
      place: 'deal tabs',
      order: 20,
      appId: 'crm',
      permission: 'sales',
      tab: {
        id: 'proposals',
        label: text('nav:proposals', 'Proposals'),
        count: async (dealId) => (await import('./proposalsData')).countProposalsOfDeal(dealId),
      },
      part: () => import('./DealProposals').then((file) => file.DealProposals),
    },
  ],
  live: [
    { table: 'hub_proposals', lists: ['proposals', 'proposal-counts', 'proposals-signing-status', 'crm-activities'] },
    { table: 'hub_proposal_events', lists: ['proposals', 'crm-activities'] },
  ],
  timeline: {
    proposal_sent: {
      icon: FileSignature,
      tone: 'purple',
      sentence: text('crm:timeline.proposed', '<b>{{who}}</b> sent the proposal <b>{{subject}}</b>'),
    },
    proposal_opened: {
      icon: FileSignature,
      tone: 'purple',
      sentence: text('crm:timeline.proposalOpened', 'The customer opened the proposal <b>{{subject}}</b>'),
    },
    proposal_signed: {
      icon: FileSignature,
      tone: 'green',
      sentence: text('crm:timeline.proposalSigned', 'The customer signed the proposal <b>{{subject}}</b>'),
    },
    proposal_declined: {
      icon: FileSignature,
      tone: 'red',
      sentence: text('crm:timeline.proposalDeclined', 'The customer declined the proposal <b>{{subject}}</b>'),
    },
    proposal_sent_quote: {
      icon: FileSignature,
      tone: 'purple',
      sentence: text('crm:timeline.quoteMailed', '<b>{{who}}</b> sent the quote <b>{{subject}}</b>'),
    },
    proposal_opened_quote: {
      icon: FileSignature,
      tone: 'purple',
      sentence: text('crm:timeline.quoteOpened', 'The customer opened the quote <b>{{subject}}</b>'),
    },
    proposal_signed_quote: {
      icon: FileSignature,
      tone: 'green',
      sentence: text('crm:timeline.quoteAccepted', 'The customer accepted the quote <b>{{subject}}</b>'),
    },
    proposal_declined_quote: {
      icon: FileSignature,
      tone: 'red',
      sentence: text('crm:timeline.quoteDeclined', 'The customer declined the quote <b>{{subject}}</b>'),
    },
  },
  records: [{ kind: 'proposal', label: text('nav:proposal', 'Proposal'), icon: FileSignature, href: proposalAddress }],
})
