import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { failureWords } from '~/modules/canvas/assistant/failureWords'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { designAddress } from '~/shared/editor/projects/openProjectByType'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { importedPages } from '~/modules/exchange/services/importing/importedPages'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { saveFiles } from '~/shared/files/saveFiles'
import { showToast } from '~/shared/ui/showToast'
import { type RemakeWish } from './remakeWish'

/** Pictures of the document stay in this browser until somebody wants a design of it. */
const keepHere = async (picture: File) => ({
  url: URL.createObjectURL(picture),
  storageKey: '',
  mimeType: picture.type,
  size: picture.size,
})

const picturesOf = (pages: DesignPage[]) =>
  new Set(pages.flatMap(({ elements }) => elements.flatMap(({ imageSrc }) => imageSrc ?? [])))

async function storePictures(pages: DesignPage[], userId: string): Promise<DesignPage[]> {
  const stored = new Map<string, { imageSrc: string; imageStorageKey: string }>()
  for (const address of picturesOf(pages)) {
    if (!address.startsWith('blob:')) continue
    // oxlint-disable-next-line no-await-in-loop -- a document may hold hundreds
    const picture = await fetch(address).then((answer) => answer.blob())
    // oxlint-disable-next-line no-await-in-loop -- the same
    const kept = await uploadToAssetsBucket(new File([picture], 'picture', { type: picture.type }), userId)
    if (!kept) throw new Error('A picture could not be stored')
    stored.set(address, { imageSrc: kept.url, imageStorageKey: kept.storageKey })
  }
  return pages.map((page) => ({
    ...page,
    elements: page.elements.map((element) => ({ ...element, ...stored.get(element.imageSrc ?? '') })),
  }))
}

export type ReadDocument = { name: string; pages: DesignPage[] }
type Progress = { number: number; count: number }

/** Reads a PDF in this browser, has its pages remade, and hands them on as a file or a design. */
export function usePdfRemake() {
  const { t } = useTranslation('pdfRemake')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const userId = useUserId()
  const workspace_id = useWorkspaceId()
  const [progress, setProgress] = useState<Progress>()
  const [stopping, setStopping] = useState<AbortController>()
  useEffect(() => () => stopping?.abort(), [stopping])
  const onPage = (number: number, count: number) => setProgress({ number, count })

  const begin = () => {
    const controller = new AbortController()
    setStopping(controller)
    setProgress(undefined)
    return controller.signal
  }
  const read = useMutation({
    mutationFn: async (file: File): Promise<ReadDocument> => {
      const signal = begin()
      const name = file.name.replace(/\.[^.]+$/, '') || 'PDF'
      const { measureText } = await import('~/shared/drawing/elements/text/measureText')
      const pages = await importedPages(
        { name, type: file.type, data: await file.arrayBuffer(), importType: 'pdf' },
        { store: keepHere, onPage, heightOf: measureText, signal },
      )
      if (typeof pages === 'string') throw new Error(`The PDF could not be read: ${pages}`)
      return { name, pages }
    },
    meta: { tellsFailure: true },
  })
  const remake = useMutation({
    mutationFn: async ({ pages, wish }: { pages: DesignPage[]; wish: RemakeWish }) => {
      const signal = begin()
      const { remakePages } = await import('./remakePages')
      return remakePages(pages, wish, { signal, onPage })
    },
    onSuccess: () =>
      showToast({
        title: t('success', 'PDF remade!'),
        text: t('successDesc', 'Your document has been remade successfully.'),
      }),
    meta: { tellsFailure: true },
  })
  const download = useMutation({
    mutationFn: async ({ name, pages }: ReadDocument) => {
      const { exportDesign } = await import('~/modules/exchange/services/designs/exportDesign')
      await saveFiles((await exportDesign({ name, pages }, { form: 'pdf' })).files)
    },
    meta: { failureTitle: t('notDownloaded', 'The PDF could not be downloaded') },
  })
  const openAsDesign = useMutation({
    mutationFn: async ({ name, pages }: ReadDocument) => {
      const { width, height } = pages[0] ?? { width: 1, height: 1 }
      const stored = await storePictures(pages, userId)
      const design = { name, workspace_id, pages: stored, width, height }
      return createDesignProject({ id: crypto.randomUUID(), ...design })
    },
    onSuccess: ({ id }) => {
      invalidateProjectQueries(queryClient)
      void navigate(designAddress(id))
    },
    meta: { failureTitle: t('notOpened', 'The design could not be made') },
  })
  return {
    read,
    remake,
    download,
    openAsDesign,
    progress,
    stop: () => stopping?.abort(),
    wasStopped: stopping?.signal.aborted ?? false,
    problem: remake.isError ? failureWords(remake.error) : undefined,
  }
}
