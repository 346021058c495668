import { expect, it } from 'vitest'
import type { PictureAttributes } from './pictureMarkup'
import { paintPicture, plainLook, resetPicture } from './paintPicture'
import { applyShapeOutline, elementToImageAttrs, transformSvgDataUrl } from './vectorPictures'

const box = elementToImageAttrs('svg-path', { svgPathData: 'M0,0H80V80Z' })
const drawing = (url = '') => decodeURIComponent(url.slice(url.indexOf(',') + 1))

it('draws a line around a shape, with room for it counted from the shape itself', () => {
  const dashed = applyShapeOutline(box?.src ?? '', { color: '#33483f', width: 2.4, style: 'dashed' })
  expect(drawing(dashed)).toMatch(/viewBox="-3 -3 86 86".*stroke-dasharray="4.8 2.4"/)
  const thick = applyShapeOutline(dashed, { color: '#33483f', width: 10, style: 'solid' })
  expect(drawing(thick)).toContain('viewBox="-10 -10 100 100"')
  expect(drawing(thick)).not.toContain('stroke-dasharray')
  const none = applyShapeOutline(thick, { color: '#33483f', width: 0, style: 'solid' })
  expect(drawing(none)).toMatch(/viewBox="0 0 80 80".*stroke="none"/)
})

it.each([
  ['a photo', 'https://halden.example/kiln.png'],
  ['a drawing without shapes', 'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg"/%3E'],
  ['half a drawing', 'data:image/svg+xml;base64,%%%'],
])('leaves %s as it is', (_, url) => {
  expect(transformSvgDataUrl(url, 'path', (part) => part.remove())).toBe(url)
})

it('paints an icon by its lines, and gives it its first look again', () => {
  const svgContent = '<svg xmlns="http://www.w3.org/2000/svg" fill="none" stroke="currentColor"><path d="M0 0"/></svg>'
  const icon = elementToImageAttrs('icon', { svgContent, svgIsFullDocument: true, iconName: 'Star' })
  const picture = { ...plainLook, iconStrokeWidth: 2, iconFill: null, ...icon } as PictureAttributes
  const painted = { ...picture, ...paintPicture(picture, { outline: { color: '#33483f' }, fill: '#ecdcc6' }) }
  expect(drawing(painted.src)).toMatch(/fill="#ecdcc6" stroke="#33483f"/)
  expect([painted.iconColor, painted.fillColor]).toEqual(['#33483f', null])
  const bare = paintPicture(painted, { outline: { style: 'none' } })
  expect(drawing(bare.src)).toMatch(/fill="#ecdcc6" stroke="none"/)
  expect(drawing(resetPicture(painted).src)).toMatch(/fill="none" stroke="#333333"/)
})

it('leaves a shape to be seen when it looks as at first again', () => {
  const shape = { ...plainLook, ...box } as PictureAttributes
  const empty = { ...shape, ...paintPicture(shape, { fill: null }) }
  expect(drawing(empty.src)).toContain('fill="none"')
  expect(drawing(resetPicture(empty).src)).toMatch(/<path[^>]* fill="#\w{6}"/)
})
