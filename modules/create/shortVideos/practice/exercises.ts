import { Handshake, MessageCircleQuestion, Mic, Package, ScrollText, Tag, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

export type PracticeExercise = {
  id: string
  /** What kind of speaking it is. */
  category: string
  icon: LucideIcon
  /** With `subject` for what its person wants to speak about. */
  title: Text
  /** Stands beside the lens until somebody speaks. */
  prompt: Text
  /** Spoken of where nobody has named a subject. */
  subject?: Text
}

export const exercises: PracticeExercise[] = [
  {
    id: 'introduction',
    category: 'introduction',
    icon: Handshake,
    title: text('glinto:practice.introduction', 'Introduce yourself in half a minute'),
    prompt: text('glinto:practice.introductionText', 'Who are you? What do you do? For whom?'),
  },
  {
    id: 'product',
    category: 'product',
    icon: Package,
    title: text('glinto:practice.product', 'Explain {{subject}} in a minute'),
    prompt: text('glinto:practice.productText', 'What is it? What is special about it? Who needs it?'),
    subject: text('glinto:practice.productSubject', 'a product'),
  },
  {
    id: 'story',
    category: 'story',
    icon: ScrollText,
    title: text('glinto:practice.story', 'Tell how it all began'),
    prompt: text('glinto:practice.storyText', 'Where were you? What went wrong? What changed then?'),
  },
  {
    id: 'question',
    category: 'question',
    icon: MessageCircleQuestion,
    title: text('glinto:practice.question', 'Answer what people always ask'),
    prompt: text('glinto:practice.questionText', 'Say the question. Answer it in one sentence. Then give the reason.'),
  },
  {
    id: 'offer',
    category: 'offer',
    icon: Tag,
    title: text('glinto:practice.offer', 'Make an offer without sounding like a salesperson'),
    prompt: text('glinto:practice.offerText', 'What do people get? What does it cost? What should they do now?'),
  },
  {
    id: 'interview',
    category: 'interview',
    icon: Mic,
    title: text('glinto:practice.interview', 'Speak as if in an interview'),
    prompt: text('glinto:practice.interviewText', 'What surprised you most this year? Why? What comes next?'),
  },
]
