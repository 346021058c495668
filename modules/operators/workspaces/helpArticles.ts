/*
 * Holds the help articles for operators about viewing, closing and equipping workspaces. Each
 * article joins a translatable title and answer with patterns for matching questions, and all
 * share one action that leads to the workspace list. The whole list is static data.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * One array serves every article, so a change to it shows in all of them.
 */
const actions = [{ label: text('help:platform.open', 'Open Workspaces'), href: '/super-admin' }]

/**
 * The patterns ignore case and match whole words: 'Suspend' fits, 'suspended' does not, so other
 * forms of a word must be listed. They have no g flag, so testing one leaves no position behind
 * for the next test. The answers are template strings in which line breaks and blank lines count
 * as text; their continuation lines start at the margin because indentation would become part of
 * the answer.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'see-as-member',
    order: 900,
    topic: 'account',
    isForOperators: true,
    title: text('help:platform.viewTitle', 'See a workspace as one of its members'),
    patterns: [/\b(view as|see as|support view|look at a workspace|as a member)\b/i],
    answer: text(
      'help:platform.viewAnswer',
      `1. Open **Platform › Workspaces** and choose the workspace
2. On **Members**, press **View as** beside the person. **View as** in the menu takes a role in place of a person

A new tab shows what they see, for an hour at most. You cannot change anything there, and personal email, private messages and passwords stay closed. The workspace’s activity names your visit. **Leave** brings you back to the console.`,
    ),
    actions,
  },
  {
    id: 'close-workspace',
    order: 910,
    topic: 'account',
    isForOperators: true,
    title: text('help:platform.closeTitle', 'Suspend, delete or restore a workspace'),
    patterns: [/\b(suspend|reactivate|restore|purge|delete)\b/i, /\bworkspaces?\b/i],
    answer: text(
      'help:platform.closeAnswer',
      `Open **Platform › Workspaces**. The menu of each workspace has **Suspend…** and **Delete…**.

A suspended workspace is closed for its members until you press **Reactivate**. Then they go on where they were.

A deleted one waits under **Deleted**. **Restore** brings all of it back; **Delete for good…** cannot be undone.`,
    ),
    actions,
  },
  {
    id: 'apps-of-workspace',
    order: 920,
    topic: 'account',
    isForOperators: true,
    title: text('help:platform.appsTitle', 'Decide which apps a workspace has'),
    patterns: [/\b(apps?|menu items?|presets?)\b/i, /\b(workspaces?|switch|hide|enable|disable)\b/i],
    answer: text(
      'help:platform.appsAnswer',
      `Open the workspace in **Platform › Workspaces** and choose **Apps**.

A switch takes effect at once, also on pages that are open. Menu items wait until you press **Save changes**. **Presets** sets all apps in one go; to give a preset to many workspaces, tick them in the list and press **Apply preset**.`,
    ),
    actions,
  },
]
