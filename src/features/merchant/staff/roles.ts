/** What somebody is in a store, by the server's number. */
export const roles: Record<string, string | undefined> = { 1: '店长', 2: '核销员', 3: '管理员', 4: '业务员' }
/** The roles that a store gives its people itself. */
export const assignableRoles = [2, 3]
