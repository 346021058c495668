/*
 * Holds the help article that leads through a pay run, from creating it to paying it.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The patterns ignore case and match whole words: "Salaries" and "pay run" fit, "payrolls" does
 * not, so another form of a word has to be added to the expression.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'pay-people',
    order: 178,
    topic: 'work',
    title: text('help:payroll.title', 'Pay everybody'),
    patterns: [/\b(payroll|pay runs?|payslips?|salar(y|ies)|wages|bonus(es)?)\b/i],
    requiredAppIds: ['payroll'],
    answer: text(
      'help:payroll.answer',
      `1. Open **Operations › Payroll** and press **New Pay Run**
2. Press **Calculate**. Above the lines you see who is left out, and why
3. Open a line to enter a bonus, a commission or hours, and calculate again
4. Press **Approve**. From then on, the figures no longer change
5. Press **Pay** once the money is sent. Everybody finds their payslip in **My HR**

Each country needs a tax table for the year of the payment.`,
    ),
    actions: [{ label: text('help:payroll.open', 'Open Payroll'), href: '/ops/payroll' }],
  },
]
