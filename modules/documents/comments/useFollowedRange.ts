import type { Editor } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { useEffect, useState } from 'react'
import type { Range } from '~/modules/documents/assist/passage'

/** Words that stay the same ones while the person and others write on. */
export function useFollowedRange(editor: Editor, first: Range): Range {
  const [range, setRange] = useState(first)
  useEffect(() => {
    const follow = ({ transaction: { docChanged, mapping } }: { transaction: Transaction }) => {
      if (docChanged) setRange(({ from, to }) => ({ from: mapping.map(from, -1), to: mapping.map(to) }))
    }
    editor.on('transaction', follow)
    return () => void editor.off('transaction', follow)
  }, [editor])
  return range
}
