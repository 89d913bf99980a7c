/** A named set of rights, which any venue of the brand can give to its staff. */
export interface Role {
  id: number
  appid: number
  role_name: string
  attribute_id: number
  /** Ids of the granted nodes of the access tree, joined by commas. */
  access_id: string
  sort: number
  create_time: string
  update_time: string
}

/** A role as it is added or edited. */
export type RoleForm = Pick<Role, 'role_name' | 'attribute_id' | 'access_id' | 'sort'>

export interface RoleAttribute {
  id: number
  name: string
  access_id: string
}

/** One right: `name` is the access code that the app tests, `title` what a role's editor shows. */
export interface AccessNode {
  id: number
  name: string
  title: string
  /** The lowest ones may come without. */
  children?: AccessNode[]
}

/** The codes in a tree of rights; an area has none of its own. */
export const codesIn = (nodes: readonly AccessNode[] = []): string[] =>
  nodes.flatMap(({ name, children }) => [...(name ? [name] : []), ...codesIn(children)])
