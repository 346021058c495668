import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'
import { recruitmentAddress } from './recruitment'

export const helpArticles: HelpArticle[] = [
  {
    id: 'recruit',
    order: 66,
    topic: 'team',
    title: text('help:recruit.title', 'Find new people'),
    patterns: [/\b(recruit\w*|job ads?|candidates?|careers?|applicants?|interview\w*|scorecards?|offer letters?)\b/i],
    requiredAppIds: ['recruitment'],
    requiredPermission: 'hr',
    answer: text(
      'help:recruit.answer',
      `Open **Operations › Recruitment** and press **New Job Ad**. Once it is published, it appears on your **Careers page**, where people apply.

Move candidates from stage to stage on the board of the job. On a candidate’s page, colleagues fill in scorecards, and **Write an offer** makes a letter from the figures of the ad.`,
    ),
    actions: [{ label: text('help:recruit.open', 'Open Recruitment'), href: recruitmentAddress }],
  },
]
