export type WrittenPolicy = { title: string; category: string; description: string; content: string }

type Section = [heading: string, text: string]
const write = (title: string, category: string, description: string, ...sections: Section[]) => ({
  title,
  category,
  description,
  content: sections.map(([heading, text]) => `## ${heading}\n\n${text}`).join('\n\n'),
})

/** A set that every company needs, where no AI writes one for it. HR looks them through before they hold. */
export const plainPolicies = (company: string): WrittenPolicy[] => [
  write(
    'Code of conduct',
    'conduct',
    'How we treat each other, customers and suppliers',
    [
      'Respect',
      `Everybody at ${company} treats others with respect. Nobody is bullied, harassed or left out for who they are.`,
    ],
    [
      'Gifts and interests',
      'Nobody takes gifts that could sway a decision. Whoever has an interest of their own in one says so before.',
    ],
    ['Speaking up', 'Whoever sees something wrong tells their manager or HR, and has nothing to fear for it.'],
  ),
  write(
    'Health and safety',
    'safety',
    'How we work without getting hurt',
    [
      'Before you begin',
      'Use a machine only after somebody has shown you how. Wear what protects you, also for a minute.',
    ],
    ['When something happens', 'Help first. Then report it the same day, also when nobody was hurt.'],
    ['Stopping work', 'Everybody may stop work that is not safe. Nobody is blamed for it.'],
  ),
  write(
    'Data protection',
    'privacy',
    'What we do with what we know of people',
    ['Only what is needed', 'We collect no more about people than the work needs, and delete it when it is done.'],
    [
      'Keeping it safe',
      'Data of customers and colleagues stays in the systems of the company, behind your own password.',
    ],
    ['When something is lost', 'Say so at once. The law gives the company three days to report it.'],
  ),
  write(
    'Use of computers',
    'it',
    'Devices, passwords and programs',
    ['Passwords', 'Each is used in one place only, and never shared. Turn on the second step at sign-in.'],
    ['Devices', 'Lock the screen when you leave. A lost device is reported at once.'],
  ),
  write(
    'Leave and absence',
    'hr',
    'How leave is asked for, and what to do when ill',
    ['Leave', 'Ask in My HR, as early as you can. Your manager answers there.'],
    ['Illness', 'Say so on the first day before work begins. A certificate is added where the law asks for one.'],
  ),
]
