/** The main action in the red of the partner brand, for what stands outside its pages, as dialogs do. */
export const campaignAccent = {
  '--primary': '355 83% 43%',
  '--primary-foreground': '0 0% 100%',
  '--ring': '355 83% 43%',
}

/**
 * The colours are bare HSL parts, so a rule has to wrap them, as hsl(var(--tessaly-red)) does. The
 * variables reach the element with the theme class and what is inside it; the accent bar and the
 * dot get no colour elsewhere. The dark block restates the red for text and the ok and beta pairs,
 * while the other reds keep their light values. The first three values have to match
 * campaignAccent, which carries the same red to dialogs.
 */
const theme = `
.tessaly-migration-theme {
  --primary: 355 83% 43%;
  --primary-foreground: 0 0% 100%;
  --ring: 355 83% 43%;
  --tessaly-red-text: 355 85% 36%;
  --tessaly-red: 355 83% 43%;
  --tessaly-red-deep: 355 86% 35%;
  --tessaly-black: 222 40% 9%;
  --tessaly-ink: 222 36% 14%;
  --tessaly-ok: 160 84% 30%;
  --tessaly-ok-soft: 152 60% 96%;
  --tessaly-beta: 36 90% 34%;
  --tessaly-beta-soft: 44 96% 95%;
}
.dark .tessaly-migration-theme {
  --tessaly-red-text: 355 90% 74%;
  --tessaly-ok: 152 60% 70%;
  --tessaly-ok-soft: 160 50% 14%;
  --tessaly-beta: 44 90% 70%;
  --tessaly-beta-soft: 36 50% 15%;
}
.tessaly-migration-theme :is(h1, h2, h3) {
  font-family: "Funnel Display", "Funnel Fallback", system-ui, sans-serif;
  letter-spacing: -0.02em;
}
.tessaly-accent-bar {
  height: 4px;
  background: linear-gradient(to right, hsl(var(--tessaly-red)), hsl(var(--tessaly-red-deep)));
}
.tessaly-urgency-dot {
  width: 8px;
  height: 8px;
  border-radius: 50%;
  background: hsl(var(--tessaly-red));
  animation: tessaly-pulse 2.4s ease-in-out infinite;
}
@keyframes tessaly-pulse { 50% { opacity: 0.45; } }
@media (prefers-reduced-motion: reduce) { .tessaly-urgency-dot { animation: none; } }
`

/** The look of the campaign, within its own pages. */
export const CampaignThemeStyle = () => <style data-source="tessaly-campaign">{theme}</style>
