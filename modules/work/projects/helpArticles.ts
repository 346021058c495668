import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { administrators } from '~/packages/core/help/helpAudience'
import { text } from '~/packages/core/text'

const openProjects = { label: text('help:projects.open', 'Open projects'), href: '/essentials/flow/projects' }

export const helpArticles: HelpArticle[] = [
  {
    id: 'projects',
    order: 165,
    topic: 'work',
    title: text('help:projects.title', 'Plan work in projects'),
    patterns: [/\b(projects?|boards?|kanban|timelines?|deadlines?)\b/i],
    requiredPermission: 'projects',
    answer: text(
      'help:projects.answer',
      `**Home › Projects** shows one project at a time. The arrow beside its name leads to the others, and makes a new one.

- Type a title into the last line of a column and press Enter. The next one can follow at once
- Drag tasks into another column or another order, or press Space and the arrow keys
- Click a task to say who does it until when, what it waits for, and to talk about it
- Mark several with Ctrl or Shift, and press Delete`,
    ),
    actions: [openProjects],
  },
  {
    id: 'private-projects',
    order: 166,
    topic: 'work',
    title: text('help:privateProjects.title', 'Keep a project to a few people'),
    patterns: [/\b(projects?|tasks?)\b/i, /\b(private|secret|hide|hidden|share|access|only)\b/i],
    priority: 1,
    requiredPermission: 'projects',
    answer: text(
      'help:privateProjects.answer',
      `Open the project, choose **Edit project** beside its name, and switch on **Private project**. Name the people and groups who may open it; for colleagues who have not joined yet, write down their email address.

Nobody else finds the project or its tasks, not even by searching.`,
    ),
    actions: [openProjects],
  },
  {
    id: 'task-statuses',
    order: 167,
    topic: 'work',
    title: text('help:taskStatuses.title', 'Choose the statuses that tasks go through'),
    patterns: [/\b(status(es)?|workflows?|pipelines?|columns?)\b/i, /\b(tasks?|projects?|boards?)\b/i],
    priority: 1,
    requiredRoles: administrators,
    answer: text(
      'help:taskStatuses.answer',
      `**Settings › Projects and Tasks** lists the workflows with their statuses. Add a status between two others, say that it ends a task, or that tasks need an approval to get there. When you delete one, you choose where its tasks go.`,
    ),
    actions: [{ label: text('help:taskStatuses.open', 'Open the workflows'), href: '/essentials/flow/settings' }],
  },
]
