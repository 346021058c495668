import type { Translate } from '~/packages/core/translations'

/** When a meeting begins, for whoever comes to its door before that. */
export const beginsOn = (t: Translate, language: string, begin: Date): string =>
  t('meeting:webinar.beginsAt', 'Begins on {{when}}', {
    when: begin.toLocaleString(language, { dateStyle: 'full', timeStyle: 'short' }),
  })
