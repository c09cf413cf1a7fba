# Since Android 16, Back only calls registered callbacks, no longer onBackPressed. This callback forwards it to the
# activity.

.class public Lcorvane/keldarfootball/Back;
.super Ljava/lang/Object;
.implements Landroid/window/OnBackInvokedCallback;

.field private final app:Lcorvane/keldarfootball/App;

.method public constructor <init>(Lcorvane/keldarfootball/App;)V
    .locals 2
    invoke-direct {p0}, Ljava/lang/Object;-><init>()V
    iput-object p1, p0, Lcorvane/keldarfootball/Back;->app:Lcorvane/keldarfootball/App;
    invoke-virtual {p1}, Lcorvane/keldarfootball/App;->getOnBackInvokedDispatcher()Landroid/window/OnBackInvokedDispatcher;
    move-result-object v0
    const/4 v1, 0x0  # PRIORITY_DEFAULT
    invoke-interface {v0, v1, p0}, Landroid/window/OnBackInvokedDispatcher;->registerOnBackInvokedCallback(ILandroid/window/OnBackInvokedCallback;)V
    return-void
.end method

.method public onBackInvoked()V
    .locals 1
    iget-object v0, p0, Lcorvane/keldarfootball/Back;->app:Lcorvane/keldarfootball/App;
    invoke-virtual {v0}, Lcorvane/keldarfootball/App;->onBackPressed()V
    return-void
.end method
