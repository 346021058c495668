import { playTone } from '~/shared/ui/playTone'

const longest = 6000

/** Says that a call is recorded, in a voice where the browser has one and by three tones where not. Ends when it was heard. */
export async function announceRecording(words: string): Promise<void> {
  playTone(1, { type: 'sine', frequencies: [660, 880, 660], duration: 0.9 })
  await new Promise((resolve) => setTimeout(resolve, 1000))
  if (!('speechSynthesis' in window) || speechSynthesis.getVoices().length === 0) return
  await new Promise<void>((resolve) => {
    const spoken = new SpeechSynthesisUtterance(words)
    spoken.onend = () => resolve()
    spoken.onerror = () => resolve()
    setTimeout(resolve, longest)
    speechSynthesis.speak(spoken)
  })
}
