import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'equity',
    order: 210,
    topic: 'work',
    title: text('help:equity.title', 'Keep track of who owns the company'),
    patterns: [/\b(cap table|shareholders?|share (class|ledger|register)|who owns (the|our) company)\b/i],
    requiredPermission: 'finance',
    answer: text(
      'help:equity.answer',
      `1. Open **Operations › Equity** and choose **Add share class**
2. Choose **Issue shares** and say who got how many
3. Record later changes under **Ledger**: who holds how much follows by itself

An entry in the ledger stays. To put one right, choose **Take back** in its menu.`,
    ),
    actions: [{ label: text('help:equity.open', 'Equity'), href: '/ops/equity' }],
  },
  {
    id: 'equity-grant',
    order: 211,
    topic: 'work',
    title: text('help:equityGrant.title', 'Give somebody options that vest'),
    patterns: [/\b(vest(ing)?|stock options?|option (pool|plan|grant)s?|esop|cliff)\b/i],
    requiredPermission: 'finance',
    answer: text(
      'help:equityGrant.answer',
      `1. Open **Operations › Equity › Classes** and set shares aside with **Add pool**
2. Choose **New grant** under **Grants**, and say for whom, how many and over how many months
3. Look at the days below, then press **Issue grant**

The holder gets the agreement by email and signs it there. The page of the grant shows how far that is. It can also pause the grant, record what is exercised, and end it when somebody leaves.`,
    ),
    actions: [{ label: text('help:equityGrant.open', 'Grants'), href: '/ops/equity/grants' }],
  },
]
