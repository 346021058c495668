/*
 * Holds the help entries about inviting people and about roles, as data for the help feature. Each
 * entry pairs patterns for the words of a question with an answer and follow-up actions. Where
 * these depend on the reader they are functions of the context and ask isAdministrator, so one
 * entry serves both audiences; the answer on roles is the same for everybody.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { isAdministrator } from '~/packages/core/help/helpAudience'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'invite-people',
    order: 30,
    topic: 'team',
    title: text('help:invite.title', 'Invite people to your workspace'),
    patterns: [
      /\b(invit\w*|add|bring in|new)\b/i,
      /\b(invit\w*|member|members|people|colleagues?|team ?mates?|user|users|team)\b/i,
    ],
    // Only administrators get the steps. The others are told whom to ask, since the steps lead to
    // a place where they could not invite.
    answer: (context) =>
      isAdministrator(context)
        ? text(
            'help:invite.answer',
            `1. Open **Settings › Team** and choose **Invitations**
2. Type the address of your colleague and choose a role
3. Press **Send invitation**

The email holds a link that works for seven days. Until then you can send it again or cancel it in the same place.

To invite many people at once, use **Links**, or let everyone with an address at your **Domains** ask to join.`,
          )
        : text(
            'help:invite.answerMember',
            'Owners and administrators invite people. Ask one of them to open **Settings › Team › Invitations**.',
          ),
    // Must follow the same test as the answer: a member gets an empty list, so no button
    // contradicts the words above it. The tab in the address opens the invitations directly.
    actions: (context) =>
      isAdministrator(context)
        ? [{ label: text('help:invite.open', 'Open invitations'), href: '/settings/team?tab=invitations' }]
        : [],
  },
  {
    id: 'roles',
    order: 40,
    topic: 'team',
    title: text('help:roles.title', 'What each role may do'),
    patterns: [/\b(roles?|permissions?|rights?|access level|allowed)\b/i],
    answer: text(
      'help:roles.answer',
      `- **Owner** and **Admin** may do everything, and decide about people and settings
- **Editor** works in every module except finance and people’s records
- **Viewer** reads assets, knowledge, projects and customers
- **HR admin** and **Billing admin** manage people or finance, and otherwise work like an editor

Administrators see who may do what under **Settings › Team › Roles**, and can create roles of their own. A page that you may not open is not in your navigation.`,
    ),
    actions: (context) =>
      isAdministrator(context) ? [{ label: text('help:roles.open', 'Open the team'), href: '/settings/team' }] : [],
  },
]
