import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  booking_: { titles: [text('notices:booked', '{{name}} booked {{title}}')] },
  import_done: {
    titles: [text('notices:imported', 'Imported: {{name}}')],
    details: [
      text('notices:importedAll', '{{added}} new, {{known}} already here, {{refused}} could not come in'),
      text('notices:importedKnown', '{{added}} new, {{known}} already here'),
      text('notices:importedNew', '{{added}} new'),
    ],
  },
  missed_call: {
    titles: [
      text('notices:missedCall', 'Missed call from {{name}}'),
      text('notices:voiceMessage', 'Voice message from {{name}}'),
    ],
  },
  business_address: {
    titles: [
      text('notices:addressApproved', 'Business address approved: {{country}}'),
      text('notices:addressRefused', 'Business address refused: {{country}}'),
    ],
  },
  texting_registration: {
    titles: [
      text('notices:smsAllowed', 'You can send SMS to the United States'),
      text('notices:smsRefused', 'SMS to the United States were refused'),
    ],
    former: [
      text('notices:textsAllowed', 'You can send texts to the United States'),
      text('notices:textsRefused', 'Texts to the United States were refused'),
    ],
  },
  contact_answered: {
    titles: [
      text('notices:answered', '{{name}} answered: {{title}}'),
      text('notices:answeredOthers', '{{name}} answered'),
    ],
  },
  contact_lead: { titles: [text('notices:newLead', 'New lead: {{name}}')] },
  shop_order: {
    titles: [
      text('notices:shopOrder', 'New order: {{number}}, {{name}}'),
      text('notices:printOrder', 'New print order: {{goods}}, {{name}}'),
      text('notices:notPrinted', '{{goods}} is not being printed'),
    ],
  },
  contact_request: { titles: [text('notices:newRequest', 'New request: {{title}}')] },
  deal_: {
    titles: [
      text('notices:dealGiven', '{{title}} is your deal now'),
      text('notices:dealWon', 'Deal won: {{title}}'),
      text('notices:dealLost', 'Deal lost: {{title}}'),
    ],
  },
  company_at_risk: {
    titles: [
      text('notices:customersAtRisk', '{{number}} customers may leave'),
      text('notices:customerAtRisk', '{{name}} may leave'),
    ],
  },
  proposal: {
    titles: [
      text('notices:proposalOpened', 'Proposal opened: {{title}}'),
      text('notices:proposalSignedPart', 'Proposal signed ({{signed}} of {{all}}): {{title}}'),
      text('notices:proposalSigned', 'Proposal signed: {{title}}'),
      text('notices:proposalDeclined', 'Proposal declined: {{title}}'),
    ],
  },
} satisfies Kinds
