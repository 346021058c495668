import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'begin-design',
    order: 110,
    topic: 'create',
    title: text('help:design.title', 'Start a design'),
    patterns: [/\b(designs?|posters?|menus?|flyers?|slides?|presentations?|social posts?|labels?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:design.answer',
      `Open **Create** and choose what you want to make: a design such as a poster or a label, a presentation, or a social post. Everything you do is saved as you go.

You can also start from a PDF, an SVG or an image: it opens as a design whose parts you can move.`,
    ),
    actions: [{ label: text('help:design.open', 'Open Create'), href: '/create' }],
  },
  {
    id: 'find-project',
    order: 120,
    topic: 'create',
    title: text('help:project.title', 'Find a project again, or bring it back'),
    patterns: [
      /\b(projects?|designs?|documents?|files?)\b/i,
      /\b(find|lost|deleted|bin|restore|recover|bring back|where)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:project.answer',
      'Everything you design, write or record is in **Create › My Projects**. Search by name, or choose a kind. Deleted projects are there too, under **Trash**: press **Restore**.',
    ),
    actions: [{ label: text('help:project.open', 'Open projects'), href: '/create/projects' }],
  },
  {
    id: 'sort-projects',
    order: 121,
    topic: 'create',
    title: text('help:sortProjects.title', 'Tidy up your projects'),
    patterns: [/\b(projects?|designs?|documents?)\b/i, /\b(folders?|sort|tidy|archive|several|zip|download|unused)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:sortProjects.answer',
      `In **Create › My Projects** drag projects onto a folder, or choose **Move to…** in their menu.

Tick several, on a phone by holding one, to move, archive or delete them together, or to download them as one ZIP. What you archive waits under **Archived**. What nobody has opened for six months is listed under **Unused**.`,
    ),
    actions: [{ label: text('help:project.open', 'Open projects'), href: '/create/projects' }],
  },
]
