/** The chat has looks of its own: nothing of the website reaches in, and nothing gets out. */
export const widgetStyles = `
:host { all: initial; position: fixed; inset: auto 0 0 auto; z-index: 2147483000; color-scheme: light;
  font: 15px/1.5 system-ui, -apple-system, "Segoe UI", Roboto, sans-serif; color: #121a2b; }
:host([dir=rtl]) { inset: auto auto 0 0; }
* { box-sizing: border-box; }
[hidden] { display: none !important; }
button { font: inherit; cursor: pointer; border: 0; background: none; color: inherit; }
:focus-visible { outline: 2px solid var(--main); outline-offset: 2px; }
.launch { position: fixed; inset-inline-end: 20px; bottom: 20px; width: 56px; height: 56px; border-radius: 50%;
  display: grid; place-items: center; background: var(--main); color: var(--on-main); box-shadow: 0 6px 24px rgb(15 23 42 / .28); }
.launch:focus-visible { outline-color: #121a2b; }
.launch svg, header svg, form svg { width: 24px; height: 24px; fill: none; stroke: currentColor; stroke-width: 1.75;
  stroke-linecap: round; stroke-linejoin: round; }
.news { position: absolute; top: 0; inset-inline-end: 0; width: 14px; height: 14px; border-radius: 50%; background: #d92d3a; border: 2px solid #fff; }
.panel { position: fixed; inset-inline-end: 20px; bottom: 88px; width: 376px; height: min(600px, calc(100dvh - 108px));
  display: flex; flex-direction: column; overflow: hidden; border-radius: 16px; background: #fff;
  box-shadow: 0 16px 56px rgb(15 23 42 / .28); animation: rise .15s ease-out; }
@keyframes rise { from { opacity: 0; transform: translateY(8px); } }
header { display: flex; align-items: center; gap: 10px; height: 56px; flex: none; padding-inline: 16px 8px; background: var(--main); color: var(--on-main); }
header img { height: 28px; min-width: 28px; max-width: 112px; padding: 3px; border-radius: 7px; object-fit: contain; background: #fff; }
header strong { flex: 1; min-width: 0; overflow: hidden; text-overflow: ellipsis; white-space: nowrap; font-weight: 600; }
header button { width: 40px; height: 40px; display: grid; place-items: center; border-radius: 8px; }
header button:focus-visible { outline-color: currentColor; outline-offset: -4px; }
.said { flex: 1; overflow-y: auto; overscroll-behavior: contain; padding: 16px; display: flex; flex-direction: column; gap: 8px; }
.said > div { max-width: 85%; padding: 9px 13px; border-radius: 14px; overflow-wrap: anywhere; white-space: pre-line; unicode-bidi: plaintext; text-align: -webkit-match-parent; text-align: match-parent; }
.said > .assistant, .said > .agent { align-self: flex-start; background: #f0efeb; border-end-start-radius: 4px; }
.said > .agent { background: #e5edff; }
.said > .agent > b { display: flex; align-items: center; gap: 6px; }
.said > .agent > b > img { width: 20px; height: 20px; border-radius: 50%; object-fit: cover; }
.said > .user { align-self: flex-end; background: var(--main); color: var(--on-main); border-end-end-radius: 4px; }
.said > .system { align-self: center; max-width: 100%; padding: 4px; color: #545c6b; font-size: 13px; text-align: center; }
.said > .wait::after { content: "…"; animation: wait 1s steps(2) infinite; }
@keyframes wait { 50% { opacity: .3; } }
.said b { display: block; font-size: 12px; font-weight: 600; color: #454d5c; }
.aloud { display: block; margin-top: 4px; padding: 4px 0; color: #454d5c; font-size: 13px; text-decoration: underline; }
.offer { margin: 0 16px 12px; padding: 10px; flex: none; border: 1px solid #8b8984; border-radius: 10px; font-weight: 500; }
form { display: flex; align-items: flex-end; gap: 8px; flex: none; padding: 12px; border-top: 1px solid #e3e1dc; }
textarea { flex: 1; min-width: 0; height: 44px; max-height: 120px; resize: none; padding: 10px 12px; font: inherit; font-size: 16px; line-height: 22px;
  color: inherit; background: #fff; border: 1px solid #8b8984; border-radius: 10px; }
form button { width: 44px; height: 44px; flex: none; display: grid; place-items: center; border-radius: 10px; background: var(--main); color: var(--on-main); }
form button:disabled { opacity: .5; cursor: default; }
[dir=rtl] form svg { transform: scaleX(-1); }
@media (max-width: 480px) {
  .panel { inset: 0; width: auto; height: 100dvh; border-radius: 0; }
  .panel:not([hidden]) ~ .launch { display: none; }
}
:host(.page) .panel { inset: 0; width: auto; max-width: 720px; height: 100dvh; margin-inline: auto; border-radius: 0; }
:host(.page) :is(.launch, header button) { display: none; }
@media (prefers-reduced-motion: reduce) { * { animation: none !important; } }
`
