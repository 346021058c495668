import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AnswerOf } from '~/packages/db/answerOf'
import { type certifiedQuery, replaceCertificates, type HolderRecord } from '~/modules/legal/equity/equityData'
import { useEquityRefresh, useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { Button } from '~/shared/ui/Button'

type Props = { holder: HolderRecord; certified: AnswerOf<typeof certifiedQuery> }

/** Where certificates say more than their holder has, with the way to put that right. */
export function OverstatedCertificates({ holder, certified }: Props) {
  const { t } = useTranslation('equity')
  const { classes } = useRegister()
  const { count } = useShareFormat()
  const refresh = useEquityRefresh()
  const replace = useMutation({
    mutationFn: replaceCertificates,
    onSettled: refresh,
    meta: { failureTitle: t('certificate.notReplaced', 'The certificates could not be replaced') },
  })
  const wrong = certified.filter(({ held, certified: said }) => said > held)
  return wrong.map(({ share_class_id, held, certified: said }) => (
    <div
      key={share_class_id}
      role="note"
      className="mt-2 grid justify-items-start gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm"
    >
      <p className="text-amber-text">
        {t(
          'certificate.overstated',
          'The certificates say {{said}} shares of “{{class}}”, and {{name}} holds {{held}}',
          {
            said: count(said),
            held: count(held),
            class: classes.data?.find(({ id }) => id === share_class_id)?.class_name ?? '',
            name: holder.name,
          },
        )}
      </p>
      <Button
        size="sm"
        loading={replace.isPending}
        onClick={() => replace.mutate({ holderId: holder.id, classId: share_class_id })}
      >
        {held > 0
          ? t('certificate.replace', 'Replace those that say too much')
          : t('certificate.cancelAll', 'Cancel them')}
      </Button>
    </div>
  ))
}
