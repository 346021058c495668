/*
 * Holds the general articles of the help as plain data: finding and making things, workspaces, the
 * account, and reporting a problem. Each one joins a translatable title and a Markdown answer with
 * the patterns that a question is held against. `feature.tsx` hands the list over through a lazy
 * import, and the catalogue test reads it together with the lists of the same name in other
 * modules. The answers name buttons and keys in prose, so a renamed button needs its article
 * changed as well.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The numbers in `order` leave gaps because the test sorts the articles of all modules into one
 * sequence by them. The patterns ignore case and are bounded by `\b`, so another form of a word
 * matches only where it is spelled out: `workspaces?` takes the plural, and `forgot\w*` takes
 * “forgotten”. In `sign-out`, the optional space lets both “log out” and “logoff” through, but not
 * “signing out”. Tests name some articles by `id`.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'find-anything',
    order: 10,
    topic: 'start',
    title: text('help:find.title', 'Find anything'),
    patterns: [/\b(search|find|palette|shortcut|look up)\b/i],
    answer: text(
      'help:find.answer',
      `Press \`⌘K\` (\`Ctrl K\` on Windows) or the magnifier in the top bar, and type a few letters.

- **Records**: companies, contacts and whatever else has a name
- **Actions**: “New Contact”, “Show help”
- **Go to**: every page that you may open

Arrow keys choose, Enter opens. On a page with a list, \`/\` goes to its own search field.`,
    ),
  },
  {
    id: 'add-something',
    order: 20,
    topic: 'start',
    title: text('help:plus.title', 'Make something new'),
    patterns: [/\b(plus|quick create|create something|new record)\b/i],
    answer: text(
      'help:plus.answer',
      'Press **+** in the top bar, or `C` on the keyboard, and choose what to make. What you made last comes first. The list shows only what you may create in this workspace.',
    ),
  },
  {
    id: 'switch-workspace',
    order: 50,
    topic: 'start',
    title: text('help:switch.title', 'Switch between workspaces'),
    patterns: [/\b(workspaces?|company|companies)\b/i, /\b(switch|change|other|another|between|second)\b/i],
    answer: text(
      'help:switch.answer',
      'Press the name of the workspace at the start of the top bar and choose another one. If the page you are on exists there too, you stay on it.',
    ),
  },
  {
    id: 'dark-theme',
    order: 200,
    topic: 'account',
    title: text('help:theme.title', 'Choose a light or dark theme'),
    patterns: [/\b(dark|light|theme|bright|night|colou?r scheme)\b/i],
    answer: text(
      'help:theme.answer',
      'Press your name at the foot of the navigation, then **Theme**. “Same as device” follows your device.',
    ),
  },
  {
    id: 'sign-out',
    order: 210,
    topic: 'account',
    title: text('help:signOut.title', 'Sign out'),
    patterns: [/\b(sign|log) ?(out|off)\b/i],
    answer: text(
      'help:signOut.answer',
      'Press your name at the foot of the navigation, then **Sign out**. You are signed out in every tab of this browser, and nothing from the workspace is left in them.',
    ),
  },
  {
    id: 'new-password',
    order: 220,
    topic: 'account',
    title: text('help:password.title', 'Set a new password'),
    patterns: [/\b(passwords?|forgot\w*)\b/i],
    answer: text(
      'help:password.answer',
      'Sign out, press **Forgot password?** on the sign-in page and type your address. The link in the email opens the page on which you choose a new one.',
    ),
  },
  {
    id: 'report-problem',
    order: 230,
    topic: 'start',
    title: text('help:report.title', 'Report a problem or ask a person'),
    patterns: [
      /\b(bug|broken|problem|support|report|feedback|complain|human|contact you|not working|doesn'?t work)\b/i,
    ],
    answer: text(
      'help:report.answer',
      'Press **Report or ask** below. You can add an image of the page; the recent errors of this browser go along with a problem. You will find our answer under **Settings › My Support**.',
    ),
    actions: [{ label: text('help:report.answers', 'Open My Support'), href: '/settings/tickets' }],
  },
]
