import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

/** The way from one tool to this one. */
export const replaceSteps = [
  text('site:pages.replacePage.signUp', 'Sign up'),
  text('site:pages.replacePage.export', 'Export what you have'),
  text('site:pages.replacePage.import', 'Import it'),
  text('site:pages.replacePage.recreate', 'Re-create your workflows'),
  text('site:pages.replacePage.train', 'Train the team'),
  text('site:pages.replacePage.cancel', 'Cancel the old tool'),
]

/** What a step means, by the English words of its title. The first that is found in them counts. */
export function replaceStepDescription(title: string, name: string, category: string, t: Translate): string {
  const words = title.toLowerCase()
  const has = (...parts: string[]) => parts.some((part) => words.includes(part))
  if (has('export'))
    return t('site:pages.replacePage.step2Desc', "Use {{name}}'s built-in export tools or API to extract your data.", {
      name,
    })
  if (has('map', 'import')) {
    return t(
      'site:pages.replacePage.step3Desc',
      "Zorvex's import wizard automatically maps fields. Review and adjust any custom fields.",
    )
  }
  if (has('workflow', 're-create')) {
    return t(
      'site:pages.replacePage.step4Desc',
      "Zorvex's visual workflow builder makes it easy to recreate your existing {{category}} processes.",
      { name, category },
    )
  }
  if (has('train', 'redirect')) {
    return t(
      'site:pages.replacePage.step5Desc',
      'Most teams are productive within hours. The interface is intuitive and docs are comprehensive.',
    )
  }
  if (has('sign up', 'create')) {
    return t('site:pages.replacePage.step1Desc', 'Start with a free Zorvex account — no credit card required.', {
      category,
    })
  }
  if (has('cancel'))
    return t('site:pages.replacePage.step6Desc', 'Cancel your {{name}} subscription and start saving immediately.', {
      name,
    })
  return t('site:pages.replacePage.stepGeneric', 'Complete this step to ensure a smooth transition from {{name}}.', {
    name,
  })
}
