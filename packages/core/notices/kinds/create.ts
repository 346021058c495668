import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  design_: {
    titles: [
      text('notices:designShared', '{{name}} shared “{{title}}” with you'),
      text('notices:designComment', '{{name}} commented on {{title}}'),
      text('notices:designApproved', '{{name}} approved {{title}}'),
      text('notices:designChanges', '{{name}} asked for changes to {{title}}'),
    ],
  },
  reminder_short_post: {
    titles: [text('notices:shortPostRecord', '🎬 Time to record!'), text('notices:shortPostPost', '📤 Ready to post?')],
    details: [
      text('notices:shortPostRecordText', 'Don\'t forget to record: "{{headline}}"'),
      text('notices:shortPostPostText', 'Your content is ready to share: "{{headline}}"'),
    ],
  },
  short_post_plan: {
    titles: [text('notices:shortPostPlan', 'Your growth plan for this week is ready')],
    details: [text('notices:shortPostPlanText', 'See what brings you further until Thursday')],
  },
  workbooks_closed: {
    titles: [text('notices:workbooksClosed', 'Your spreadsheets are yours alone now')],
    details: [
      text(
        'notices:workbooksClosedText',
        'Colleagues no longer open those that only you have worked in. See which, and open them again.',
      ),
    ],
  },
  short_post_sent: { titles: [text('notices:shortPostSent', '{{name}} asks you to share a post')] },
} satisfies Kinds
