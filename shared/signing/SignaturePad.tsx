import { Eraser } from 'lucide-react'
import { useEffect, useImperativeHandle, useRef, useState, type PointerEvent, type Ref } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { tabText } from '~/packages/db/textStore'
import { Button } from '~/shared/ui/Button'
import { trimSignatureCanvas } from './trimSignature'

/** Answers the picture, cut to its ink, and nothing while nobody has drawn. */
export type SignatureHandle = { read: () => string | undefined }

/** Twice as fine as it is shown, so that it stays sharp. */
const [width, height] = [1000, 320]

type Props = {
  ref: Ref<SignatureHandle>
  /** Under which the tab keeps the ink, so that it outlives a reload. */
  keepAs?: string
  /** What is wrong while nobody has signed. */
  problem?: string
}

/** A place to sign with a finger, a pen or the mouse. */
export function SignaturePad({ ref, keepAs, problem }: Props) {
  const { t } = useTranslation('common')
  const canvas = useRef<HTMLCanvasElement>(null)
  /** Dots alone are no signature. */
  const [ink, setInk] = useState<'dots' | 'drawn'>()
  const hasDrawing = ink === 'drawn'
  const start = useRef<[x: number, y: number]>([0, 0])
  useEffect(() => {
    const kept = keepAs && tabText.get(keepAs)
    if (!kept) return
    const picture = new Image()
    picture.addEventListener('load', () => {
      canvas.current?.getContext('2d')?.drawImage(picture, 0, 0)
      setInk('drawn')
    })
    picture.src = kept
  }, [keepAs])
  useImperativeHandle(ref, () => ({
    read: () => (hasDrawing && canvas.current ? trimSignatureCanvas(canvas.current) : undefined),
  }))
  const placeOf = ({ clientX, clientY, currentTarget }: PointerEvent<HTMLCanvasElement>): [number, number] => {
    const box = currentTarget.getBoundingClientRect()
    return [((clientX - box.left) / box.width) * width, ((clientY - box.top) / box.height) * height]
  }
  const begin = (event: PointerEvent<HTMLCanvasElement>) => {
    const pen = event.currentTarget.getContext('2d')
    if (!pen) return
    event.currentTarget.setPointerCapture(event.pointerId)
    Object.assign(pen, { strokeStyle: '#1a1a2e', lineWidth: 4, lineCap: 'round', lineJoin: 'round' })
    const [x, y] = placeOf(event)
    start.current = [x, y]
    // A tap is the dot on an "i".
    pen.fillStyle = pen.strokeStyle
    pen.beginPath()
    pen.arc(x, y, 3.5, 0, 2 * Math.PI)
    pen.fill()
    pen.beginPath()
    pen.moveTo(x, y)
    if (!ink) setInk('dots')
  }
  const draw = (event: PointerEvent<HTMLCanvasElement>) => {
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    const pen = event.currentTarget.getContext('2d')
    const [x, y] = placeOf(event)
    pen?.lineTo(x, y)
    pen?.stroke()
    // A finger moves a little with each tap.
    if (!hasDrawing && Math.hypot(x - start.current[0], y - start.current[1]) > 15) setInk('drawn')
  }
  const keep = () => {
    if (keepAs && hasDrawing && canvas.current) tabText.set(keepAs, canvas.current.toDataURL())
  }
  const clear = () => {
    canvas.current?.getContext('2d')?.clearRect(0, 0, width, height)
    if (keepAs) tabText.remove(keepAs)
    setInk(undefined)
  }
  return (
    <div>
      <div className="relative">
        <canvas
          ref={canvas}
          width={width}
          height={height}
          aria-label={t('signature.drawHere', 'Sign here')}
          onPointerDown={begin}
          onPointerMove={draw}
          onPointerUp={keep}
          className="block aspect-[25/8] w-full touch-none rounded-md border border-input bg-[white]"
        />
        {ink ? (
          <span className="absolute end-1.5 top-1.5">
            <Button size="sm" variant="ghost" icon={Eraser} onClick={clear}>
              {t('signature.clear', 'Clear')}
            </Button>
          </span>
        ) : (
          <span
            aria-hidden
            className="pointer-events-none absolute inset-x-6 bottom-6 border-t border-dashed pt-1 text-center text-xs text-subtle-foreground"
          >
            {t('signature.drawHere', 'Sign here')}
          </span>
        )}
      </div>
      {problem && !hasDrawing && (
        <p role="alert" className="mt-1.5 text-xs text-red-text">
          {problem}
        </p>
      )}
    </div>
  )
}
