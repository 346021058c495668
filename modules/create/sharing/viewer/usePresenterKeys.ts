import { useReadingDirection } from '~/shared/ui/useReadingDirection'
import { useShortcut } from '~/shared/ui/useShortcut'

type Moves = { current: number; count: number; onShow: (index: number) => void }

/** Arrows and the remote controls of speakers, which send page keys. */
export function usePresenterKeys({ current, count, onShow }: Moves): void {
  const isMirrored = useReadingDirection() === 'rtl'
  useShortcut(isMirrored ? 'ArrowLeft' : 'ArrowRight', () => onShow(current + 1))
  useShortcut(isMirrored ? 'ArrowRight' : 'ArrowLeft', () => onShow(current - 1))
  useShortcut('PageDown', () => onShow(current + 1))
  useShortcut('PageUp', () => onShow(current - 1))
  useShortcut('Home', () => onShow(0))
  useShortcut('End', () => onShow(count - 1))
}
