import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { linkProblem } from './welcomeLink'
import { Button } from '~/shared/ui/Button'

type Props = {
  label?: string
  onAgain: () => Promise<void>
  /** Once a second mail is out. */
  sentAgain?: string
}

/** For whoever finds no mail: sends it once more. */
export function SendAgain({ label, onAgain, sentAgain }: Props) {
  const { t } = useTranslation('login')
  const again = useMutation({ mutationFn: onAgain, meta: { tellsFailure: true } })
  return (
    <>
      <Button size="lg" loading={again.isPending} onClick={() => again.mutate()}>
        {label ?? t('link.again', 'Send it again')}
      </Button>
      {again.isSuccess && (
        <output className="text-center text-sm text-green-text">
          {sentAgain ?? t('link.sentAgain', 'Another email is on its way')}
        </output>
      )}
      <FormProblem text={again.error ? wordsOf(t, linkProblem(again.error)) : undefined} />
    </>
  )
}
