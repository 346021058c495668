import { text } from '~/packages/core/text'

export const qualityNames = {
  small: text('videos:export.small', 'Small'),
  good: text('videos:export.good', 'Good'),
  best: text('videos:export.best', 'Best'),
}
