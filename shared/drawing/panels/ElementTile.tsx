/*
 * Draws a square tile whose click or drag hands its own button element to the caller, who can read
 * the drawing from it. Replacing has a second button, laid over the corner as a sibling because
 * buttons may not be nested. It appears on hover or focus, and stays visible on touch screens.
 */
import { colon } from '~/packages/core/languages/colon'
import { Replace } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { carry } from './carrying'

type Props = {
  name: string
  /** Hears what is drawn on the tile, and where it was dropped. */
  onAdd: (tile: HTMLElement, place?: unknown) => void
  /** In the place of what is chosen, where something is. */
  onReplace?: (tile: HTMLElement) => void
  children: ReactNode
}

/** Something small to be placed: a click adds it, dragging says where. */
export function ElementTile({ name, onAdd, onReplace, children }: Props) {
  const { t } = useTranslation('editor')
  const tile = useRef<HTMLButtonElement>(null)
  // Makes a handler that looks up the button only when it runs, and does nothing if the button is
  // gone. As it returns a function, the drag below has to call the result itself.
  const withTile = (act: (tile: HTMLElement) => void) => () => tile.current && act(tile.current)
  const replaceWords = t('common:elementsPanel.replaceSelected', 'Replace selected element')
  return (
    <span className="group/tile relative flex aspect-square">
      <button
        ref={tile}
        type="button"
        draggable
        title={name}
        aria-label={name}
        onClick={withTile((drawn) => {
          // Adds first and then moves on to the stage, so the new element is already asked for by
          // then. A drop does not take this step here.
          onAdd(drawn)
          goOnAtStage()
        })}
        onDragStart={(event) => carry(event, (place) => withTile((drawn) => onAdd(drawn, place))())}
        className="flex size-full items-center justify-center rounded-md text-foreground/80 hover:bg-hover hover:text-foreground"
      >
        {children}
      </button>
      {onReplace && (
        <button
          type="button"
          title={replaceWords}
          aria-label={`${replaceWords}${colon()}${name}`}
          onClick={withTile(onReplace)}
          className="absolute end-0 top-0 flex size-5 items-center justify-center rounded-sm bg-popover text-muted-foreground opacity-0 shadow-sm group-focus-within/tile:opacity-100 group-hover/tile:opacity-100 hover:text-foreground pointer-coarse:opacity-100"
        >
          <Replace size={12} aria-hidden />
        </button>
      )}
    </span>
  )
}
