/*
 * Builds the sandbox page as one HTML string from the state the world has at that moment. Accounts
 * and outbox entries become table rows, and the sample events become buttons that carry topic and
 * payload as JSON in a data attribute. The inline script posts that JSON unchanged to
 * /sandbox/emit on a click, so rendering the page emits nothing.
 */
import { escaped } from './text'
import type { World } from './world'

/**
 * Cells are escaped here, so callers hand over raw values; escaping them earlier would show the
 * entities as text.
 */
const table = (rows: unknown[][]) =>
  `<table>${rows.map((row) => `<tr>${row.map((cell) => `<td>${escaped(cell)}</td>`).join('')}</tr>`).join('')}</table>`

/** One sample of every live event, for the account of the demo owner. */
const events = (world: World) => {
  const { owner } = world.accounts
  const { order2 } = world.records
  const call = { customerName: 'Ana López', customerPhone: '525551234567', vehicleName: 'Sedán 2014', price: 1500 }
  return {
    'Cliente autoriza': [`/Service/${owner}/POST`, { authorized: true, serviceId: order2 }],
    'Cliente rechaza': [`/Service/${owner}/POST`, { authorized: false, serviceId: order2 }],
    'Llamadas de calidad': [`/Reminders/${owner}/POST`, [{ ...call, order: 'OT-0039', code: 'a1b2c3d4' }]],
    'Versión nueva': ['/GetNewFrontEndVersion/POST', { version: 'next' }],
  }
}

/** What a curious person sees of the sandbox: the accounts, what was sent, and a button for each event. */
export function page(world: World, password: string): string {
  const accounts = Object.entries(world.accounts).map(([name, id]) => {
    // Each account id must belong to a Company record, or this destructuring throws and no page is
    // rendered.
    const { email, companyName } = world.get('Company', id)!
    return [name, email, companyName]
  })
  const sent = world.outbox.map(({ at, kind, to, channels, link }) => [at, kind, to, channels?.join(', '), link])
  // Bare JSON would end the attribute at its first double quote. The browser decodes the entities
  // again, so the script reads plain JSON.
  const buttons = Object.entries(events(world)).map(
    ([name, [topic, payload]]) =>
      `<button data-event="${escaped(JSON.stringify({ topic, payload }))}">${escaped(name)}</button>`,
  )
  return `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Sandbox</title>
<link rel="icon" href="data:,">
<style>body{font:15px/1.5 system-ui;margin:2rem auto;max-width:60rem;padding:0 1rem}td{padding:.2rem 1rem .2rem 0}</style>
<h1>Sandbox</h1><h2>Accounts</h2><p>Every password is "${escaped(password)}".</p>${table(accounts)}
<h2>Events</h2><p>${buttons.join(' ')}</p><h2>Outbox</h2>${sent.length ? table(sent) : '<p>Nothing was sent yet.</p>'}
<script>for (const button of document.querySelectorAll('button')) button.onclick = () => fetch('/sandbox/emit',
{ method: 'POST', headers: { 'content-type': 'application/json' }, body: button.dataset.event })</script>`
}
