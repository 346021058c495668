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

You can also start from a PDF, an SVG or a picture: it opens as a design whose parts you can move.`,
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
      'Everything you design, write or film is in **Create › My Projects**. Search by name, or choose a kind. Deleted projects are there too, under **Bin**: press **Restore**.',
    ),
    actions: [{ label: text('help:project.open', 'Open projects'), href: '/create/projects' }],
  },
]
