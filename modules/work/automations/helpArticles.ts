import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { administrators } from '~/packages/core/help/helpAudience'
import { text } from '~/packages/core/text'

const openAutomations = {
  label: text('help:automations.open', 'Open automations'),
  href: '/essentials/flow/automations',
}

export const helpArticles: HelpArticle[] = [
  {
    id: 'automations',
    order: 172,
    topic: 'work',
    title: text('help:automations.title', 'Automate routine work'),
    patterns: [/\b(automat\w+|workflows?|triggers?|by itself|every (day|week|month|monday))\b/i],
    requiredPermission: 'projects',
    answer: text(
      'help:automations.answer',
      `**Home › Automations** holds what the workspace lets run by itself.

- Choose **New Automation**, then what it waits for, and below that what it does. The line above the steps says what is still missing
- Save it and switch it on. Its steps have your rights: they reach nothing that is closed to you
- **Runs** shows what each step did. “Conditions not met” is no failure
- An automation that starts itself again and again is stopped, and you are told`,
    ),
    actions: [openAutomations],
  },
  {
    id: 'guarding-automations',
    order: 173,
    topic: 'work',
    title: text('help:guards.title', 'Ask for an approval before files are shared'),
    patterns: [/\b(approv\w+|guard\w*|permission)\b/i, /\b(files?|shar\w+|download\w*|print\w*)\b/i],
    priority: 1,
    requiredRoles: administrators,
    answer: text(
      'help:guards.answer',
      `Start an automation with **Somebody wants to share a file**, add **Ask for an approval**, and name who decides. From then on everybody has to ask, also for files of their own.`,
    ),
    actions: [openAutomations],
  },
]
