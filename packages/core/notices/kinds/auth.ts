import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  member_request: {
    titles: [text('notices:joinWanted', '{{address}} asks to join {{workspace}}')],
    details: [
      text('notices:joinByLink', 'By the link "{{link}}"'),
      text('notices:joinByDomain', 'Addresses at {{domain}} may ask'),
    ],
  },
  invitation_bounced: {
    titles: [text('notices:invitationBounced', 'Invitation delivery failed')],
    details: [text('notices:notDeliveredTo', 'Could not deliver to {{address}}: {{reason}}')],
  },
  member_joined: { titles: [text('notices:memberJoined', '{{name}} has joined {{workspace}}')] },
  workspace_migration_completed: {
    titles: [text('notices:workspaceArrived', '{{workspace}} has arrived')],
    details: [
      text('notices:filesArrivedSome', '{{number}} files came along, {{lost}} could not be read'),
      text('notices:filesArrived', '{{number}} files came along'),
    ],
  },
} satisfies Kinds
