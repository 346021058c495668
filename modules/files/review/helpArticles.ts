/*
 * Describes the tidying screen for the help, with the words a question may contain, the answer and
 * a link that must match the route in `feature`.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The patterns ignore case and match whole words: "organise photos" meets both, while "tidying"
 * does not meet the second.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'tidy-files',
    order: 132,
    topic: 'create',
    title: text('help:tidyFiles.title', 'Tidy up the files of your team'),
    patterns: [
      /\b(files?|librar(y|ies)|assets?|photos?|pictures?)\b/i,
      /\b(tidy|tags?|sort|organi[sz]e|outdated|analy[sz]e)\b/i,
    ],
    priority: 1,
    requiredPermission: 'assets',
    answer: text(
      'help:tidyFiles.answer',
      `**Brand › Files › Tidy up** shows one file after another:

- **Details**: type a title, then tags, and press Enter once more for the next file
- **Review**: keep, archive or lock files that are outdated or close to their last day
- **Suggestions**: let AI look at a folder, and accept what fits

To let AI sort files at once, select them and choose **AI organize** behind the three dots. You can undo each change.`,
    ),
    actions: [{ label: text('help:tidyFiles.open', 'Open Tidy up'), href: '/brand/dam/review' }],
  },
]
