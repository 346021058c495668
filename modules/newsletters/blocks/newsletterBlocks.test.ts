/*
 * Reads the color pairs of the buttons out of the markup of all blocks and checks that their
 * contrast is at least 4.5.
 */
import { expect, it } from 'vitest'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { newsletterBlocks } from './newsletterBlocks'

const company = {
  name: 'Kiln',
  logo: '',
  icon: '',
  website: '',
  email: '',
  phone: '',
  address: '',
  secondaryColor: '',
  accentColor: '',
  fontBody: '',
  fontHeading: '',
  backgroundImage: '',
  patternImage: '',
  heroImage: '',
}

it.each(['#c8a45c', '#33483f', '#ffffff'])(
  'writes on buttons in the brand color %s what can be read',
  (primaryColor) => {
    const markup = newsletterBlocks({ ...company, primaryColor }).map((block) => block.markup())
    // Finds only a text color that directly follows the background color.
    const buttons = markup.join('').matchAll(/background-color:(#\w+);color:(#\w+)/g)
    const contrasts = [...buttons].map(([, ground = '', words = '']) => contrastOf(ground, words))
    // Without this, markup with no match would pass: Math.min() of nothing is Infinity.
    expect(contrasts.length).toBeGreaterThan(2)
    expect(Math.min(...contrasts)).toBeGreaterThanOrEqual(4.5)
  },
)
