import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Who can help somebody who can't take the second step. */
export function LostFactor() {
  const { t } = useTranslation('login')
  return (
    <>
      {t(
        'secondFactor.lost',
        'Lost your phone or key? An administrator of your workspace can remove this step. For an owner it takes another owner, or whoever runs this platform.',
      )}
    </>
  )
}
