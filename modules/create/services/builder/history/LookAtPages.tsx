import { LookDialog } from '~/modules/create/services/versions/LookDialog'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { PagePreviewFrame } from '~/shared/builder/PagePreviewFrame'
import { useBuiltHistory } from './builtHistory'

type Props = { name: string; version: DesignVersion; onClose: () => void; onRestore?: () => void }

/** An earlier state of built pages as it looked. */
export function LookAtPages({ version, ...dialog }: Props) {
  const { projectId, read } = useBuiltHistory()
  const readPages = async () => {
    const state = await read(version)
    return state.pages.map((page) => ({
      id: page.id,
      name: page.name,
      draw: () => (
        <PagePreviewFrame
          isReadable
          html={page.html}
          css={cssOfPage(state, page)}
          className="h-[min(60dvh,560px)] w-full rounded-md border bg-white"
        />
      ),
    }))
  }
  return <LookDialog {...dialog} queryKey={['built-version', projectId, version.version_number]} read={readPages} />
}
