import { expect, it, vi } from 'vitest'
import { joinMenus } from './answerMenu'
import { menuPage, usualMenuStyle } from './menuPage'
import { menuOfLines, readMenuAnswer } from './menuReading'
import { estimateLineCount, extractStockQueries } from './mediaSources'
import { siteIn } from './siteContext'

it('reads a menu out of an answer, and says what it could not read', () => {
  const sections = [{ items: [{ name: '' }, { name: 'Soup', price: 95 }] }, { name: 'Mains' }, {}]
  expect(readMenuAnswer(JSON.stringify({ sections }))).toMatchObject({
    confidence: 'medium',
    sections: [
      { name: 'Menu', items: [{ name: 'Soup', price: '95' }] },
      { name: 'Mains', items: [] },
    ],
  })
  vi.spyOn(console, 'error').mockReturnValue()
  expect(readMenuAnswer('I see soup')).toMatchObject({ sections: [], confidence: 'low' })
})

it('reads the same from printed lines alone', () => {
  const { sections } = menuOfLines('Starters\nBeet soup ..... 95\nwith horseradish\nCod roe kr 110\nMains\nLamb 265,-')
  expect(sections).toEqual([
    {
      name: 'Starters',
      items: [
        { name: 'Beet soup', price: '95', description: 'with horseradish' },
        { name: 'Cod roe', price: 'kr 110' },
      ],
    },
    { name: 'Mains', items: [{ name: 'Lamb', price: '265,-' }] },
  ])
})

it.each([
  [3, true],
  [20, true],
  [60, true],
  [600, false],
])('lays all %d dishes of a menu out, within the page: %s', (count, isWithin) => {
  const items = Array.from({ length: count }, (_, at) => ({
    name: `Dish ${at}`,
    price: '95',
    description: 'With bread',
  }))
  const sections = [0, 1, 2].map((part) => ({ name: `Part ${part}`, items: items.filter((_, at) => at % 3 === part) }))
  const open = { id: 'page', name: '', width: 1080, height: 1350, elements: [] }
  const { elements } = menuPage({ sections, confidence: 'high' }, open, 'Menu', usualMenuStyle)
  expect(elements.filter(({ text }) => text === '95')).toHaveLength(count)
  const reach = elements.map(({ y = 0, height = 0 }) => y + height)
  expect(Math.max(...reach) < 1350).toBe(isWithin)
})

it('joins front and back of a menu, and goes on with a part that reaches over both', () => {
  const reading = (name: string, dish: string, confidence = 'high') => ({
    sections: [{ name, items: [{ name: dish }] }],
    confidence,
    lowConfidenceNotes: confidence === 'low' ? ['The last price'] : [],
  })
  const joined = joinMenus([reading('Starters', 'Soup'), reading('Mains', 'Lamb'), reading('mains', 'Cod', 'low')])
  expect(joined).toEqual({
    sections: [
      { name: 'Starters', items: [{ name: 'Soup' }] },
      { name: 'Mains', items: [{ name: 'Lamb' }, { name: 'Cod' }] },
    ],
    confidence: 'low',
    lowConfidenceNotes: ['The last price'],
  })
})

it('knows what to look for in stock, and which website is meant', () => {
  expect(extractStockQueries('A nice photo of a kiln at night!')).toEqual(['kiln night', 'kiln', 'a nice photo'])
  expect(extractStockQueries('Bilde av et blått kjøkken')[0]).toBe('blått kjøkken')
  expect(extractStockQueries('to be')).toEqual(['to be'])
  expect([estimateLineCount('a'.repeat(100), 10, 110), estimateLineCount('', 10, 1)]).toEqual([5, 0])
  expect(siteIn('Poster for havn.example.com/menu, please')).toBe('havn.example.com/menu')
  expect(siteIn('See http://10.0.0.1/admin.')).toBe('http://10.0.0.1/admin')
  expect(siteIn('Write to aiko@halden.com. New glazes.')).toBeUndefined()
})
