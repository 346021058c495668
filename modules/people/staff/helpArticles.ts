import { employeesAddress, hrSetupAddress } from '~/shared/people/employee'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'hire',
    order: 65,
    topic: 'team',
    title: text('help:hire.title', 'Add the people who work for you'),
    patterns: [/\b(employees?|staff|hire|hiring|contracts?|salary|salaries|hr|org chart)\b/i],
    requiredAppIds: ['hr'],
    requiredPermission: 'hr',
    answer: text(
      'help:hire.answer',
      `Open **Operations › Employees** and press **New Employee**, or **Import** to bring a list in. Whoever has an account with the same email address then finds their own details and leave in **My HR**.

Each person’s page holds their pay, contracts and what happened. Drop a signed contract on it, and choose what goes into the record. Contracts are written from the documents in **HR setup**.`,
    ),
    actions: [
      { label: text('help:hire.open', 'Open Employees'), href: employeesAddress },
      { label: text('help:hire.setup', 'Open HR setup'), href: hrSetupAddress },
    ],
  },
]
