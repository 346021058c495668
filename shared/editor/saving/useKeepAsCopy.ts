import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DocumentSession } from './documentSession'

/** Goes on in a copy of the work as it is here. Pressed again after a failure it makes no second one. */
export function useKeepAsCopy(
  session: Pick<DocumentSession<never>, 'discard'>,
  keepAsCopy?: (id: string) => Promise<string>,
) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const [id] = useState(() => crypto.randomUUID())
  return useMutation({
    mutationFn: async () => keepAsCopy?.(id),
    meta: { failureTitle: t('outdated.copyFailed', 'The copy could not be created') },
    onSuccess: async (address) => {
      session.discard()
      if (address) await navigate(address)
    },
  })
}
