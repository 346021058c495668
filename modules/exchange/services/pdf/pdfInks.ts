import type { PDFContext, PDFRef } from '@cantoo/pdf-lib'
import type { Gradient, Stop } from '~/modules/exchange/services/drawn/surface'

/** Colours, or how much of them covers, on the way from one end to the other. */
function rampOf(context: PDFContext, stops: Stop[], valuesOf: (stop: Stop) => number[]): PDFRef {
  const [first] = stops
  const last = stops.at(-1)
  if (!first || !last) throw new Error('A gradient has colours')
  const whole = [
    ...(first.offset > 0 ? [{ ...first, offset: 0 }] : []),
    ...stops,
    ...(last.offset < 1 ? [{ ...last, offset: 1 }] : []),
  ]
  const pieces = whole.slice(1).map((stop, index) => ({ from: whole[index] ?? stop, to: stop }))
  const functions = pieces.map(({ from, to }) =>
    context.register(context.obj({ FunctionType: 2, Domain: [0, 1], N: 1, C0: valuesOf(from), C1: valuesOf(to) })),
  )
  return context.register(
    context.obj({
      FunctionType: 3,
      Domain: [0, 1],
      Functions: functions,
      Bounds: pieces.slice(1).map(({ from }) => from.offset),
      Encode: pieces.flatMap(() => [0, 1]),
    }),
  )
}

/** A gradient that fills whatever it is cut to; `isCover` draws how much of it covers, as grey. */
export function shadingOf(context: PDFContext, { kind, points, stops }: Gradient, isCover = false): PDFRef {
  const ramp = rampOf(context, stops, ({ color, cover }) => (isCover ? [cover] : [color.r, color.g, color.b]))
  return context.register(
    context.obj({
      ShadingType: kind === 'linear' ? 2 : 3,
      ColorSpace: isCover ? 'DeviceGray' : 'DeviceRGB',
      Coords: [...points],
      Function: ramp,
      Extend: [true, true],
    }),
  )
}
