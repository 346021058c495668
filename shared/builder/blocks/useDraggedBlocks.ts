import { useEffect } from 'react'
import type { Component } from 'grapesjs'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { goOnWith } from '~/shared/builder/parts/goOnWith'
import { useObservable } from '~/shared/editor/observable'

/** Lets blocks be dragged onto the page. There they are as if they had been added by a click. */
export function useDraggedBlocks(): void {
  const { pages, blocks, dress } = usePageEditor()
  const builder = useObservable(pages.builder)
  useEffect(() => {
    if (!builder) return undefined
    builder.Blocks.getAll().reset()
    for (const { id, name, markup } of blocks)
      builder.Blocks.add(id, { label: name.english, content: markup(), select: true })
    const stop = (added?: Component) => {
      dress()
      if (added) goOnWith(builder, added)
    }
    builder.on('block:drag:stop', stop)
    return () => void builder.off('block:drag:stop', stop)
  }, [builder, blocks, dress])
}
