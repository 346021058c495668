import type { Editor } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { useEffect, useRef, useState } from 'react'

/** Where something stands that was there at first, whatever is written around it meanwhile; nothing once it is gone. */
export function useFollowedPlace(editor: Editor, first: number | undefined) {
  const [start] = useState(first)
  const place = useRef(start)
  useEffect(() => {
    const follow = ({ transaction }: { transaction: Transaction }) => {
      if (place.current === undefined) return
      const { pos, deleted } = transaction.mapping.mapResult(place.current)
      place.current = deleted ? undefined : pos
    }
    editor.on('transaction', follow)
    return () => void editor.off('transaction', follow)
  }, [editor])
  return place
}
