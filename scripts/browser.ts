import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** The browser of the setting CHROME_PATH, else of this machine, else the one that Playwright has downloaded. */
export function findBrowser(): string | undefined {
  const { CHROME_PATH, PATH = '' } = process.env
  if (CHROME_PATH) return CHROME_PATH
  const installed = names.flatMap((name) => PATH.split(delimiter).map((folder) => join(folder, name)))
  return [...installed, chromium.executablePath()].find((file) => existsSync(file))
}

/** Chromium's own protection works for every user but root. */
export const isRoot = process.getuid?.() === 0
