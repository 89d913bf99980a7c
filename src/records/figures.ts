interface Sales {
  total: number
  money: number
}

/** A venue's figures of one day or one month. */
export interface Figures {
  /** Cards sold in the members' app, and over the desk; for owners alone. */
  online?: Sales
  venues?: Sales
  /** New members and visitors. */
  user: number
  visitor: number
  /** Members booked into group and private classes. */
  group: number
  private: number
}
