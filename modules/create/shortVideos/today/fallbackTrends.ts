import { text, type Text } from '~/packages/core/text'

type Trend = { title: Text; description: Text; contentAngle: Text }

/** Subjects that fit at any time, for when no others can be had. */
export const fallbackTrends: Trend[] = [
  {
    title: text('glinto:trend.process', 'Behind the scenes'),
    description: text('glinto:trend.processText', 'People like to see how things come about'),
    contentAngle: text('glinto:trend.processAngle', 'Show one step that nobody gets to see'),
  },
  {
    title: text('glinto:trend.question', 'Ask me anything'),
    description: text('glinto:trend.questionText', 'Questions bring answers, and answers bring people'),
    contentAngle: text('glinto:trend.questionAngle', 'Answer the question that you hear most'),
  },
  {
    title: text('glinto:trend.contrast', 'Before and after'),
    description: text('glinto:trend.contrastText', 'A change that can be seen needs no explanation'),
    contentAngle: text('glinto:trend.contrastAngle', 'Put the first and the last image side by side'),
  },
]
