import { useMutation } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { translateDocument } from './translateDocument'

type Props = { language: string; name: string; onClose: () => void }

/** Translates the whole document into a copy of it. Nothing is made before all of it is there. */
export function TranslatedCopy({ language, name, onClose }: Props) {
  const { t } = useTranslation('review')
  const { read, figures, project, name: title } = useDocumentEditor()
  const [part, setPart] = useState(0)
  const { mutate, data, error } = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async (signal: AbortSignal) => {
      const body = read()
      const content = await translateDocument(body.content, { language, onProgress: setPart, signal })
      const id = crypto.randomUUID()
      const copyName = `${title} (${name})`
      await saveAsProject(id, copyName, project, { ...body, content, name: copyName, isNamedByText: false }, figures())
      return { id, copyName }
    },
  })
  const begin = useEffectEvent((signal: AbortSignal) => mutate(signal))
  useEffect(() => {
    const leaving = new AbortController()
    begin(leaving.signal)
    return () => leaving.abort()
  }, [])
  return (
    <div className="grid gap-3 px-4 text-sm" aria-live="polite">
      {data ? (
        <>
          <p>{t('assist.copied', 'The translation is ready.')}</p>
          <Link className="font-medium text-primary-text underline" to={`/create/document-editor?id=${data.id}`}>
            {data.copyName}
          </Link>
        </>
      ) : error ? (
        error instanceof NoAIProviderError ? (
          <MissingAI />
        ) : (
          <p role="alert">
            {t('assist.copyFailed', 'The document could not be translated. {{reason}}', { reason: error.message })}
          </p>
        )
      ) : (
        <>
          <p>{t('assist.copying', 'Translating into {{language}}', { language: name })}</p>
          <Progress label={t('assist.copying', 'Translating into {{language}}', { language: name })} value={part} />
        </>
      )}
      <div>
        <Button size="sm" onClick={onClose}>
          {data || error ? t('assist.back', 'Back') : t('assist.stop', 'Stop')}
        </Button>
      </div>
    </div>
  )
}
