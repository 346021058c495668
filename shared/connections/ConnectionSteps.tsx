import { useTranslation } from '~/packages/core/languages/useTranslation'
import { safeLink } from '~/shared/ui/safeLink'

type Props = {
  steps: { title: string; text: string }[]
  /** Where the service explains it itself. */
  docs?: string | null
}

/** How an administrator gets what the service asks for. */
export function ConnectionSteps({ steps, docs }: Props) {
  const { t } = useTranslation('ui-settings')
  const address = docs && safeLink(docs)
  return (
    <>
      {steps.length > 0 && (
        <ol className="mt-3 grid list-decimal gap-2 ps-5 text-sm">
          {steps.map(({ title, text }) => (
            <li key={title}>
              <span className="font-medium">{title}</span>
              <span className="block text-muted-foreground">{text}</span>
            </li>
          ))}
        </ol>
      )}
      {address && (
        <a
          href={address}
          target="_blank"
          rel="noreferrer"
          className="mt-3 inline-block text-sm font-medium text-primary-text hover:underline"
        >
          {t('integrations.docs', 'How the service explains it')}
        </a>
      )}
    </>
  )
}
