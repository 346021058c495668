import { text, type Text } from '~/packages/core/text'

/** What the database calls the kinds of news, in its order. */
export const categoryNames: Record<string, { label: Text; help: Text }> = {
  mention: {
    label: text('ui-settings:notifications.mention', 'Mentions'),
    help: text('ui-settings:notifications.mentionHelp', 'Somebody writes your name'),
  },
  message: {
    label: text('ui-settings:notifications.message', 'Messages'),
    help: text('ui-settings:notifications.messageHelp', 'New messages and answers in the chat'),
  },
  comment: {
    label: text('ui-settings:notifications.comment', 'Comments'),
    help: text('ui-settings:notifications.commentHelp', 'On what you have made or shared'),
  },
  approval: {
    label: text('ui-settings:notifications.approval', 'Approvals'),
    help: text('ui-settings:notifications.approvalHelp', 'Requests that need your approval, and what others decided'),
  },
  task: {
    label: text('ui-settings:notifications.task', 'Tasks'),
    help: text('ui-settings:notifications.taskHelp', 'New ones for you, changes and reminders'),
  },
  meeting: {
    label: text('ui-settings:notifications.meeting', 'Meetings'),
    help: text('ui-settings:notifications.meetingHelp', 'Invitations and changes'),
  },
  ticket: {
    label: text('ui-settings:notifications.ticket', 'Support'),
    help: text('ui-settings:notifications.ticketHelp', 'Tickets of customers, and your own'),
  },
  customer: {
    label: text('ui-settings:notifications.customer', 'Customers'),
    help: text('ui-settings:notifications.customerHelp', 'Contacts, deals, quotes and invoices'),
  },
  team: {
    label: text('ui-settings:notifications.team', 'Team'),
    help: text('ui-settings:notifications.teamHelp', 'Who joins, asks to join or is away'),
  },
  other: {
    label: text('ui-settings:notifications.other', 'Everything else'),
    help: text('ui-settings:notifications.otherHelp', 'Finished imports and exports, and news about Zorvex'),
  },
}
