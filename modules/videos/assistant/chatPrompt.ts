/**
 * Writes the system prompt for the chat about a film, and takes from an answer the words that can
 * be put on that film. `buildChatSystemPrompt` sets the film's numbers into a fixed text, with the
 * duration made readable by `lengthText`. `wordsForFilm` works on the other end, on an answer as
 * plain text. Nothing is stored between the calls.
 */
type Summary = {
  mode: 'timeline' | 'slides'
  projectName: string
  trackCount: number
  clipCount: number
  totalDuration: number
  clipSummary?: string
}

/** "2m 5s". */
function lengthText(ms: number): string {
  if (ms === 0) return 'empty'
  // Rounding comes before the split, so 59,600 ms become "1m 0s" and not "60s". A film of 400 ms
  // gives "0s"; only exactly 0 is called empty.
  const seconds = Math.round(ms / 1000)
  return seconds >= 60 ? `${Math.floor(seconds / 60)}m ${seconds % 60}s` : `${seconds}s`
}

/** What the chat knows of the open film. */
export function buildChatSystemPrompt(
  { mode, projectName, trackCount, clipCount, totalDuration, clipSummary }: Summary,
  { videoStyle, aspectRatio }: { videoStyle: string; aspectRatio: string },
): string {
  // The line break belongs to the optional part, so without a summary no empty bullet remains.
  const summary = clipSummary ? `\n- **Summary:** ${clipSummary}` : ''
  return `You are a friendly, expert assistant of a professional video editor, and help people to create, edit and polish their video projects.

## Current Project
- **Name:** ${projectName}
- **Mode:** ${mode === 'timeline' ? 'Timeline (multi-track)' : 'Slide (presentation)'}
- **Style:** ${videoStyle} | **Aspect Ratio:** ${aspectRatio}
- **Tracks:** ${trackCount} | **Clips:** ${clipCount} | **Duration:** ${lengthText(totalDuration)}${summary}

## What you can help with
1. **Script & Storytelling** - scripts, intros, outros and calls to action
2. **Video Structure** - scene order, pacing, b-roll and transitions
3. **Captions & Subtitles** - caption text, timing and style
4. **Music & Audio** - mood and audio ducking
5. **Titles & Text** - lower-thirds, title cards and animated text
6. **Export & Sharing** - formats and platform requirements
7. **General Editing Tips** - cuts, colour grading and storytelling

Keep answers concise and actionable. When you suggest copy or scripts, give text that is ready to use.`
}

/** The words of an answer that belong onto the film: what stands in quotes, else its first line. */
export function wordsForFilm(answer: string): string {
  // Quotes win over bold type wherever they stand in the answer, and the first match counts. Each
  // must hold 2 to 200 characters on one line, so longer passages fall through to the first line.
  const quoted = /[“"]([^”"\n]{2,200})[”"]/.exec(answer)?.[1] ?? /\*\*([^*\n]{2,200})\*\*/.exec(answer)?.[1]
  const line = answer.split('\n').find((one) => one.trim()) ?? ''
  // Markdown signs are removed from the fallback line only: "## Fresh bread" becomes "Fresh
  // bread". An empty answer gives an empty string.
  return (quoted ?? line.replaceAll(/[*#_`]/g, '')).trim().slice(0, 500)
}
