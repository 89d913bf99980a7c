import type { Component } from 'vue'

export type Views = Record<string, (() => Promise<{ default: Component }>) | undefined>

/** Where each page lies: a long list, which comes after the pages that a visit begins with. */
export const views: Views = import.meta.glob<{ default: Component }>(['../pages/**/*.vue', '!../pages/**/components/**'])
