import { expect, it } from 'vitest'
import { readSlide, type Sheet } from './readSlide'

const parse = (name: string, content: string) =>
  new DOMParser().parseFromString(
    `<p:${name} xmlns:p="p" xmlns:a="a" xmlns:c="c" xmlns:r="r">${content}</p:${name}>`,
    'text/xml',
  ).documentElement
const sheet = (path: string, content: string): Sheet => ({
  path,
  root: parse('sld', `<p:cSld><p:spTree>${content}</p:spTree></p:cSld>`),
  targets: new Map([['r1', 'chart.xml']]),
})
const box = '<a:off x="952500" y="952500"/><a:ext cx="3810000" cy="2857500"/>'
const words = (text: string, place = '') =>
  `<p:sp><p:nvSpPr><p:nvPr>${place}</p:nvPr></p:nvSpPr><p:spPr><a:xfrm>${box}</a:xfrm></p:spPr><p:txBody><a:p><a:r><a:t>${text}</a:t></a:r></a:p></p:txBody></p:sp>`
const points = (values: string[]) => values.map((value, at) => `<c:pt idx="${at}"><c:v>${value}</c:v></c:pt>`).join('')

it('reads the numbers of a chart, and tells the words of a slide from those around it', () => {
  const frame = `<p:graphicFrame><p:xfrm>${box}</p:xfrm><a:graphic><a:graphicData><c:chart r:id="r1"/></a:graphicData></a:graphic></p:graphicFrame>`
  const series = `<c:ser><c:tx><c:v>Sales</c:v></c:tx><c:spPr><a:solidFill><a:srgbClr val="0B6E4F"/></a:solidFill></c:spPr>
    <c:cat>${points(['June', 'July'])}</c:cat><c:val>${points(['120.5', '185'])}</c:val></c:ser>`
  const chart = `<c:chart><c:plotArea><c:barChart><c:barDir val="col"/>${series}</c:barChart></c:plotArea></c:chart>`
  const { name, elements } = readSlide({
    sheets: [
      sheet('slide', `${words('Summer')}${words('7', '<p:ph type="sldNum"/>')}${frame}`),
      sheet('layout', words('Halden')),
    ],
    theme: { colors: {} },
    textStyles: parse('txStyles', '<p:bodyStyle><a:lvl1pPr><a:buChar char="•"/></a:lvl1pPr></p:bodyStyle>'),
    part: (path) => (path === 'chart.xml' ? parse('chartSpace', chart) : undefined),
  })
  expect(name).toBe('Summer')
  expect(elements.map(({ text, listType }) => ({ text, listType }))).toEqual(
    ['Halden', 'Summer', '7', undefined].map((text) => ({ text, listType: undefined })),
  )
  const rows = [
    ['', 'Sales'],
    ['June', '120.5'],
    ['July', '185'],
  ]
  expect(elements[3]).toMatchObject({ chartConfig: { kind: 'column', rows, colors: ['#0b6e4f'], showLegend: false } })
  expect(elements[3]?.chartSvgContent).toContain('June')
})
