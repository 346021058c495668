import { useState } from 'react'
import { BrandPanel as BrandColors } from '~/shared/drawing/panels/BrandPanel'
import { EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { usePageEditor } from './pageEditor'

export function BrandPanel() {
  const { adapter } = usePageEditor()
  const [open] = useState({ adapter })
  return (
    <EditorAdapterContext value={open}>
      <BrandColors />
    </EditorAdapterContext>
  )
}
