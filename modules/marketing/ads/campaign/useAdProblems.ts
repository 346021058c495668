import { useTranslation } from '~/packages/core/languages/useTranslation'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import type { AdText } from './adForm'

export type AdProblems = Partial<Record<'asset_id' | 'headline' | 'link_url', string>>

/** What is wrong with an ad. A draft may still lack what one that people see needs. */
export function useAdProblems(isDraft: boolean) {
  const { t } = useTranslation('ads')
  return ({ asset_id, headline, link_url }: AdText): AdProblems => {
    const needsLink = !isDraft || link_url.trim() !== ''
    return {
      ...(!isDraft && !asset_id && { asset_id: t('pictureNeeded', 'Choose an image') }),
      ...(!isDraft && !headline.trim() && { headline: t('headlineNeeded', 'Write a headline') }),
      ...(needsLink && !safeWebAddress(link_url) && { link_url: t('linkNeeded', 'Type the address of a page') }),
    }
  }
}
