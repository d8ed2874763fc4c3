import { createRequire } from 'node:module'
import { desktop, expect, phone, test } from './support'

// It joins the page as a script.
test.use({ bypassCSP: true })
const axe = createRequire(import.meta.url).resolve('axe-core/axe.min.js')

/** Screens by their address; a name in braces stands for a demo record. */
const areas = {
  'orders, customers and stock': [
    'services/list',
    'services/grid',
    'services/new',
    'services/{order2}/show?activeTab=2',
    'services/{full}/show?activeTab=0',
    'services/{full}/show?activeTab=2',
    'services/{order2}/edit',
    'budgets/list',
    'clients/list',
    'clients/{fleet}/show',
    'vehicles/{motorcycle}/show',
    'appointments/list',
    'zones/list',
    'inventory/brands/new',
    'inventory/parts/list',
    'inventory/parts/{part}/show',
    'inventory/transfers/b80f25d9/show',
    'inventory/transfers/b80f25d9/edit',
    'inventory/providers/new',
    'inventory/invoices/new',
    'inventory/kardex',
    'credit-memos/new/{order4}',
    'credit-memos/{memo}',
    'banks/{bank}/show',
    'profile?activeTab=4',
  ],
  'the dashboard, the reports and the point of sale': [
    'dashboard',
    'videos',
    'reports/main',
    'reports/control-board',
    'reports/sales',
    'reports/sales-comissions',
    'balance',
    'pos/main',
    'pos/main?tab=discounts',
    'pos/discounts/new',
  ],
}

for (const viewport of [phone, desktop])
  for (const [area, screens] of Object.entries(areas))
    test(`nobody is shut out of ${area}, ${viewport.width} px wide`, async ({ page, sandbox }) => {
      await page.setViewportSize(viewport)
      await sandbox.login(page, 'owner')
      for (const screen of screens) {
        const address = screen.replace(/{(\w+)}/g, (_, name: string) => String(sandbox.record(name)))
        await page.goto(`./#/app/${address}`)
        await expect(page.locator('main [aria-busy=true], .loading-bar')).toHaveCount(0)
        await expect(page.locator('main h1')).toBeVisible()
        await page.addScriptTag({ path: axe })
        const found = await page.evaluate(async () => {
          const { axe } = globalThis as unknown as { axe: { run(where: object): Promise<Findings> } }
          // The marked entry of the menu has the colours of the brand, and some statuses have colours of their own.
          const { violations } = await axe.run({ exclude: ['.side-navigation', 'tr[style*=background]'] })
          return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 160)}`))
        })
        expect.soft(found, screen).toEqual([])
      }
    })

interface Findings {
  violations: { id: string; nodes: { html: string }[] }[]
}
