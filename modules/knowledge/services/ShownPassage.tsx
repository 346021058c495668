import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { markPassage } from './markPassage'
import './passage.css'
import { passageQuery } from '~/shared/reading/passages'

/**
 * Leads to the passage that the address names, in what follows this on the page. A document that is
 * given is quoted here as well: not every kind of file can be searched once it is drawn.
 */
export function ShownPassage({ quotedFrom }: { quotedFrom?: string }) {
  const { t } = useTranslation('kb')
  const [params] = useSearchParams()
  const [documentId = '', place] = params.get('passage')?.split('.') ?? []
  const { data } = useQuery(passageQuery(documentId, Number(place) || 1))
  const passage = data?.[0]?.body
  const here = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const box = here.current?.nextElementSibling
    return box && passage ? markPassage(box, passage) : undefined
  }, [passage])
  const isShown = passage && documentId === quotedFrom
  return (
    <div ref={here} hidden={!isShown} className="max-h-32 shrink-0 overflow-y-auto border-b px-4 py-2 text-sm md:px-5">
      {isShown && (
        <>
          <p className="text-xs text-muted-foreground">{t('passage', 'The passage that was found')}</p>
          <p className="whitespace-pre-line">{passage}</p>
        </>
      )}
    </div>
  )
}
