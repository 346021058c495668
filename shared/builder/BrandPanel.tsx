import { useMemo } from 'react'
import { BrandPanel as BrandColors } from '~/shared/drawing/panels/BrandPanel'
import { EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { useImageSources } from '~/shared/drawing/panels/useReplaceable'
import { usePageEditor } from './pageEditor'

function Brand() {
  return <BrandColors isClosed={!useImageSources().workspace} />
}

export function BrandPanel() {
  const { adapter } = usePageEditor()
  const open = useMemo(() => ({ adapter }), [adapter])
  return (
    <EditorAdapterContext value={open}>
      <Brand />
    </EditorAdapterContext>
  )
}
