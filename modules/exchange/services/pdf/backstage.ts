import { offerWorkspaceFonts } from '~/shared/fonts/workspaceFonts'

/** Where nobody looks, but where the browser lays text out all the same, in the typefaces that editors have. */
export async function openBackstage(): Promise<HTMLElement> {
  await offerWorkspaceFonts()
  const stage = document.createElement('div')
  stage.setAttribute('aria-hidden', 'true')
  stage.inert = true
  Object.assign(stage.style, { position: 'fixed', top: '0', left: '-30000px', width: '20000px', zIndex: '-1' })
  document.body.append(stage)
  return stage
}

/** Turned pictures are measured upright, and turned where they are drawn. */
export function setUpright(piece: HTMLElement): void {
  for (const turned of piece.querySelectorAll<HTMLElement>('[style*="rotate("]')) {
    const degrees = /rotate\((-?[\d.]+)deg\)/.exec(turned.style.transform)?.[1]
    if (!degrees) continue
    turned.dataset.turned = degrees
    turned.style.transform = ''
  }
}
