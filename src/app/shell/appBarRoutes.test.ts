/*
 * Pins down which tab of the bottom bar a path belongs to.
 */
import { expect, test } from 'vitest'
import { resolveRoute } from '#/state/navigation/resolveRoute'
import { appBarTab } from './appBarRoutes'

// 'none' differs from undefined, and the slash in '20T/25T' mustn't change the tab.
test.each([
  ['/', 'home'],
  ['/allocations-two/VHJhY2tpbmc=/team', 'home'],
  ['/forms/forms/', 'menu'],
  [resolveRoute('/forms/:tab/:search?', { tab: 'forms', search: '20T/25T' }), 'menu'],
  ['/profile', 'none'],
  ['/profile/leaveRequests/list/upcoming', 'none'],
  ['/timesheet/new/site/1', undefined],
  [undefined, undefined],
])('%s belongs to %s', (path, tab) => {
  expect(appBarTab(path)).toBe(tab)
})
