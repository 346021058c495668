import type { Translate } from '~/packages/core/translations'

/** What the number of a bank's branch is called: by the `name` that it has in its country, such as "BSB", else in the reader's words. */
export const bankCodeName = (name: string | null | undefined, t: Translate): string =>
  name || t('letters:bankCode', 'Bank code')
