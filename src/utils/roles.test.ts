/*
 * Checks the order and labels of roles, membership in a list and rights held per pharmacy.
 */
import { expect, it } from 'vitest'
import { hasAnyRole, hasPharmacyPermission, roleLabel, sortRoles, type PermissionMap } from './roles'

it('shows known roles in display order, then unknown ones by name', () => {
  const labels = sortRoles(['nurse', 'doctor', 'auditor', 'shop', 'super_admin']).map(roleLabel)
  expect(labels).toEqual(['超级管理员', '店长', '医生', 'auditor', 'nurse'])
})

// `manager_assistant` contains "manager" but is another role, as names match whole.
it.each([
  [['doctor', 'shop'], true],
  [['manager_assistant'], false],
  [undefined, false],
])('hasAnyRole of %j is %j', (roles, expected) => expect(hasAnyRole(roles, ['manager', 'shop'])).toBe(expected))

// Rights count for their own pharmacy only, a bare "all" is no list, and an empty id is refused
// even where the map has that key.
it.each([
  [1, { 1: ['order_review'] }, true],
  ['1', { 1: ['all'] }, true],
  [1, { 1: ['cross_pharmacy_order'], 2: ['all'] }, false],
  [1, { 1: 'all' }, false],
  ['', { '': ['all'] }, false],
  [1, undefined, false],
])('pharmacy %j with %j may review orders: %j', (pharmacyId, permissions, expected) => {
  expect(hasPharmacyPermission(pharmacyId, 'order_review', permissions as PermissionMap | undefined)).toBe(expected)
})
