/*
 * The service's words for what the app calls otherwise:
 *
 *   agenda         reminders, booking rules, and what a body test measures
 *   card           types of membership cards; a member's own cards stand in `user`
 *   classfee       what coaches earn for a lesson
 *   coursesubscribe, order   bookings: as records, and as the booking desk makes and cancels them
 *   evaluation     reviews
 *   homeSet        the home page of the members' app
 *   inquire        leads; `inquireTrack`: talks with them
 *   integral       points
 *   invite         recommending the app to other studios
 *   marketing      group buys, card combos, offline events
 *   mclass         term classes; `mclassBench`: their lessons of a day
 *   membertrack    talks with members and visitors, and the import of members
 *   seckill        flash sales
 *   side           body tests
 *   storeuser, employee      staff: of the brand, and as employed at one venue
 *   withdrawal     the brand's wallet
 */
export * from './user'
export * from './common'
export * from './course'
export * from './order'
export * from './agenda'
export * from './venues'
export * from './card'
export * from './config'
export * from './classfee'
export * from './classroom'
export * from './storeuser'
export * from './notice'
export * from './seckill'
export * from './membertrack'
export * from './visitor'
export * from './profile'
export * from './banner'
export * from './employee'
export * from './role'
export * from './side'
export * from './penalty'
export * from './poster'
export * from './category'
export * from './coursesubscribe'
export * from './statistic'
export * from './integral'
export * from './mclass'
export * from './mclassSchedule'
export * from './mclassCourse'
export * from './mclassUser'
export * from './mclassBench'
export * from './mclassData'
export * from './sms'
export * from './withdrawal'
export * from './log'
export * from './inquire'
export * from './inquireTrack'
export * from './inquireConfig'
export * from './facilities'
export * from './mall'
export * from './evaluation'
export * from './homeSet'
export * from './help'
export * from './locker'
export * from './contract'
export * from './invite'
export * from './marketing'
export * from './asset'
export * from './accountBook'
