import { useTranslation } from '~/packages/core/languages/useTranslation'

type App = { id: string; name: string; description: string | null }

/** The catalogue holds the English words of its apps. This tells them in the language of the reader, where it is known. */
export function useAppWords() {
  const { t } = useTranslation('apps')
  return (app: App) => ({
    name: t(`${app.id}.name`, app.name),
    description: app.description && t(`${app.id}.about`, app.description),
  })
}
